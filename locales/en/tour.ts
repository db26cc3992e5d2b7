import common from './common';
import dispatch from './dispatch';
import nav from './nav';
import orders from './orders';
import payments from './payments';
import pos from './pos';
import reports from './reports';
import settings from './settings';

// Lessons take the names of buttons, tabs and statuses from where these have them.
const { tabs } = nav;
const { dineIn, delivery } = common.fulfillment;
const { statuses } = common;
const { completeOrder } = orders.detail.actions;
const { driverShiftsAndCash, printDriverRapport } = dispatch.actions;
const { today, yesterday, last7, from, to } = reports.datePresets;
const { closeShift } = reports.sales;
const { clockOut, sectionTitle: workHours } = settings.workHours;
const charge = pos.cart.charge.replace(' {{amount}}', '');

export default {
  ui: {
    stepOf: 'Step {{current}} of {{total}}',
    moduleOf: 'Module {{current}} of {{total}}',
    exit: 'Exit',
    back: 'Back',
    next: 'Next',
    finish: 'Finish',
    tryIt: 'Try it!',
    done: 'Done!',
    actionCompleted: 'Nice tap! Advancing...',
    closeAria: 'Close Guided Training',
    masteredBadge: 'Mastered',
    interactiveTag: 'Mini-Sim',
    liveActionTag: 'Live Tap',
    quizTag: 'Quick Check',
    celebrationTitleFull: 'POS Training Mastered!',
    celebrationTitleModule: 'Module Complete!',
    celebrationSubtitleFull:
      "You've conquered all 6 POS workflows - from ringing up tickets to closing the shift cleanly.",
    celebrationSubtitleModule:
      "You've mastered {{module}}. Jump into any other module anytime from Settings.",
    celebrationScore: '{{done}} of {{total}} Modules Mastered',
    backToSettings: 'Back to Settings',
    goToPosMenu: 'Go to POS Menu',
  },
  hub: {
    title: 'POS Guided Training Academy',
    subtitle: 'Interactive live spotlights & quick mini-sims for every real-world POS workflow.',
    fullCta: 'Start Full Training (6 Modules)',
    resumeCta: 'Continue Full Training',
    replayFullCta: 'Replay Full Training',
    progressLabel: 'Training Progress',
    masteredCount: '{{done}}/{{total}} Modules Mastered',
    resetBtn: 'Reset Progress',
    resetToastTitle: 'Training Progress Reset',
    resetToastMsg: 'All 6 POS training modules are ready for a fresh walkthrough.',
    moduleCompleted: 'Mastered',
    startModule: 'Start',
    replayModule: 'Replay',
    stepsCount: '{{count}} steps',
  },
  modules: {
    ordersCreate: {
      title: '1. Create Orders',
      shortTitle: 'Create',
      description:
        'Choose the order type and customer, browse the menu, set modifiers, then save or charge the order.',
      duration: '2 min',
    },
    payments: {
      title: '2. Payments & Split',
      shortTitle: 'Payments',
      description: 'Take cash and cards, split a bill, send an order unpaid and collect the money later.',
      duration: '2 min',
    },
    ordersUpdate: {
      title: '3. Update & Edit Rules',
      shortTitle: 'Updates',
      description:
        'Resume saved orders, filter by status, follow the kitchen and know when an order can still be edited.',
      duration: '2 min',
    },
    cancelRefund: {
      title: '4. Cancel & Refund',
      shortTitle: 'Refunds',
      description: 'Pass the admin password gate and see what cancel or refund does for each payment type.',
      duration: '1 min',
    },
    dispatch: {
      title: '5. Delivery Dispatch',
      shortTitle: 'Dispatch',
      description:
        'Wait for the kitchen, assign drivers from each pool, handle changes and returns, and settle driver cash.',
      duration: '2 min',
    },
    closeShift: {
      title: '6. Close Shift & Clock Out',
      shortTitle: 'Close Shift',
      description: 'Read the three report sections, close the orders of earlier days safely and clock out.',
      duration: '2 min',
    },
  },
  steps: {
    create1Type: {
      badge: 'Create Orders',
      title: 'Start With Type and Customer',
      content: `Choose the order type before you add items. ${dineIn} asks for a table number, ${delivery} for a customer.`,
      h1: `${dineIn} needs a table number before you can charge`,
      h2: `${delivery} needs a customer with phone and address`,
      h3: 'Type 3+ characters to find a customer',
    },
    create2Browse: {
      badge: 'Live Practice',
      title: 'Find Dishes by Category',
      content: 'Choose a category above the menu to see only its dishes.',
      actionPrompt: 'Tap the category bar and choose a category.',
      h1: `Choose '${common.all}' to see the whole menu again`,
      h2: 'Search by name, or tap a diet to narrow the list',
    },
    create3Modifiers: {
      badge: 'Customizations',
      title: 'Make Each Dish to Order',
      content:
        'Tap a dish with options to choose its portion and extras, add a note for the kitchen and set the quantity.',
      h1: 'Choose every required option to add the dish',
      h2: 'The kitchen sees your special instructions',
      h3: 'Tap the pencil on a cart line to change its options',
    },
    create4Finish: {
      badge: 'Two Paths',
      title: 'Charge Now or Save for Later',
      content: `${charge} opens the payment. ${common.save} parks the order in the ${tabs.saved} tab, so that you can serve the next guest first.`,
      h1: 'A saved order stays unpaid until you charge it',
      h2: 'Saving works offline: orders sync on reconnect',
      h3: `${common.cancel} empties the cart once you have confirmed it`,
    },
    pay1Methods: {
      badge: 'Checkout Tenders',
      title: 'Know Your Tenders',
      content:
        'Zorvanik POS takes cash, cards on the reader and keyed-in cards, one alone or several together.',
      h1: 'Cash works offline: orders sync on reconnect',
      h2: 'Both kinds of card payment need a network connection',
      h3: 'Cash is not offered for delivery orders',
    },
    pay2Split: {
      badge: 'Hands-On Sim',
      title: 'Split a Bill or Pay Later',
      content: 'Settle this practice ticket with cash and card, or send it to the kitchen unpaid.',
      h1: 'A split payment can be completed once nothing is due',
      h2: `${payments.payLater} is offered only before the first tender`,
    },
    pay3Collect: {
      badge: 'Unpaid Tickets',
      title: 'Collect Unpaid Orders',
      content: `Unpaid orders show a payment button in the ${tabs.orders} tab. Tap it when the guest pays.`,
      h1: 'Collecting a payment needs a network connection',
      h2: 'A keyed-in card is held until you complete the order',
      h3: 'Then you can add a tip: 10%, 15%, 20% or any amount',
    },
    update1Saved: {
      badge: 'Drafts Queue',
      title: 'Resume Saved Orders',
      content: `The ${tabs.saved} tab lists the orders you parked, newest first. The green button loads one into the cart, ready to change and charge.`,
      h1: 'Saved orders are unpaid and not yet in the kitchen',
      h2: 'Find one by order number, customer name or phone',
      h3: 'A resumed order replaces the cart: finish or save it first',
    },
    update2Rules: {
      badge: 'Live Practice',
      title: 'Can This Order Still Change?',
      content:
        'The status tabs filter the order list. An open order can be edited while it is unpaid; once paid, its items are locked.',
      actionPrompt: 'Tap a status tab to filter the orders.',
      h1: 'Restore an unpaid order to the cart to edit it',
      h2: 'A done order can still be refunded, but not edited',
    },
    update3Status: {
      badge: 'Kitchen Lifecycle',
      title: 'Move Orders Through the Kitchen',
      content: 'Open an order and choose its next status as the kitchen works on it.',
      h1: `${statuses.pending} -> ${statuses.inProcess} -> ${statuses.ready} -> ${statuses.done}`,
      h2: `${completeOrder} closes it and captures a held card payment`,
      h3: `If that capture fails, the order goes back to ${statuses.ready}`,
    },
    update4Quiz: {
      badge: 'Quick Check',
      title: 'Editable or Locked?',
      content: 'Three tickets, one question: can you still edit the order?',
    },
    refund1Auth: {
      badge: 'Manager Gate',
      title: 'Unlock Cancel and Refund',
      content:
        "Cancelling or refunding an order takes the location's admin password. Open the order, choose the action and enter it.",
      h1: 'A wrong password changes nothing',
      h2: 'The audit summary shows payment, old and new status',
      h3: 'It also names the cash to hand back from the drawer',
    },
    refund2Outcomes: {
      badge: 'Outcome Explorer',
      title: 'See Where the Money Goes',
      content:
        'What cancel or refund does depends on how the order was paid. Tap a payment type to see its outcome.',
    },
    dispatch1Gate: {
      badge: 'Kitchen Gate',
      title: 'Let the Kitchen Start First',
      content:
        'A delivery order can go to a driver only once the kitchen has started it. Set the kitchen stage, then try to dispatch.',
    },
    dispatch2Assign: {
      badge: 'Live Practice',
      title: 'Pick Orders, Then a Driver',
      content:
        'Select one or more delivery orders on the left, then tap a driver on the right to assign them.',
      actionPrompt: 'Tap a driver pool tab to filter the drivers.',
      h1: 'Internal drivers are your own, pooled ones are shared',
      h2: 'Offline drivers cannot be given orders',
    },
    dispatch3Manage: {
      badge: 'Live Fleet',
      title: 'Reassign, Undispatch, Return',
      content: 'Give an order to another driver, take it back from its driver, or mark a driver as returned.',
      h1: 'To reassign, tap the new driver on the right',
      h2: `An undispatched order returns to ${dispatch.orderStatus.pending} on the board`,
      h3: `${dispatch.driverCard.returned} marks a driver's open orders as delivered`,
    },
    dispatch4Cash: {
      badge: 'Driver Cash & COD',
      title: 'Settle Driver Cash',
      content: `${driverShiftsAndCash} compares the cash a driver holds with the pay earned and shows who owes whom.`,
      h1: 'Complete or undispatch all deliveries first',
      h2: 'Starting float and mid-shift drops are counted in',
      h3: `${printDriverRapport} puts the shift on 80mm paper`,
    },
    shift1Reports: {
      badge: 'Live Practice',
      title: 'Explore the Three Report Views',
      content: 'See sales, drivers and the delivery audit for the period you choose.',
      actionPrompt: 'Tap a report section tab to open it.',
      h1: `${today}, ${yesterday} and ${last7} are one tap away`,
      h2: `Set the ${from} and ${to} dates for any other period`,
    },
    shift2Close: {
      badge: 'Safety Guards',
      title: 'Close the Shift Safely',
      content: `${closeShift} archives orders left open from earlier days. It protects unfinished payments and deliveries, as these cases show:`,
    },
    shift3Clockout: {
      badge: 'Shift Complete',
      title: 'Check Your Hours and Clock Out',
      content: `${workHours} in ${tabs.settings} shows today's hours and your week. Tap ${clockOut} when your shift ends.`,
      h1: 'More than 40 hours in a week are marked as overtime',
      h2: `${clockOut} closes finished orders and shows the report`,
      h3: 'Clock in within 100 m of the restaurant',
    },
  },
  interactives: {
    splitPayment: {
      ticketLabel: 'Ticket #1042',
      totalLabel: 'Total',
      dueLabel: 'Due Amount',
      splitTab: 'Split Tender',
      payLaterTab: 'Pay Later',
      addCash: '+$10.00 Cash',
      addCard: '+$14.50 Card',
      cashChip: '$10.00 Cash',
      cardChip: '$14.50 Card',
      intentReleasedNote:
        "The removed card's payment intent was never committed and has been cancelled automatically.",
      processBtn: 'Process Payment',
      processLockedHint: 'Add tenders until Due reaches $0.00',
      paidSuccess: 'Paid: the 80mm receipt is printed. The cash drawer stays shut.',
      tryAgain: 'Reset Sim',
      payLaterTitle: 'Send Unpaid to Kitchen',
      payLaterBody: `The same $24.50 ticket goes straight to the kitchen screens and is flagged unpaid in the ${tabs.orders} tab, to be collected on pickup or delivery.`,
      payLaterBtn: 'Confirm Pay Later ($24.50)',
      payLaterSuccess: 'Sent to the kitchen and marked unpaid for later collection.',
    },
    updateQuiz: {
      masteryLabel: '{{score}}/3 Mastered',
      masteredAll: '3/3 Mastered!',
      canEditBtn: 'Can Edit',
      lockedBtn: 'Locked',
      correctTag: 'Spot on!',
      wrongTag: 'Not quite',
      nextTicket: 'Next Ticket',
      replayQuiz: 'Replay Quiz',
      q1Title: 'Order #4018 · Saved Draft',
      q1Meta: 'Walk-in · Saved Tab · Unpaid',
      q1Explain: `Orders parked in the ${tabs.saved} tab are unpaid and not final. Resumed, they are back in the cart, where you can edit them freely.`,
      q2Title: 'Order #4022 · Pay-Later Delivery',
      q2Meta: 'In Process · Orders Tab · Unpaid',
      q2Explain:
        'An unpaid pay-later order that is not done, cancelled or refunded can be restored to the cart, edited and paid until payment is taken.',
      q3Title: 'Order #4025 · Paid Card Pickup',
      q3Meta: 'Ready · Orders Tab · Paid (Stripe M2)',
      q3Explain:
        'Paid orders lock their items to protect the payment and the accounting audit trail. To remake one, refund and cancel it with the admin password.',
    },
    cancelRefund: {
      statusLabel: 'Final Status',
      moneyLabel: 'Money / Stripe',
      noteLabel: 'Drawer & Driver',
      tabCapturedCard: 'Captured Card',
      tabKeyedInHold: 'Keyed-In Hold',
      tabPaidCash: 'Paid Cash',
      tabUnpaid: 'Unpaid',
      capturedCardStatus: 'Refunded',
      capturedCardMoney:
        "A full refund is issued automatically through the merchant's connected payment account.",
      capturedCardNote:
        'No cash leaves the drawer, and any active driver assignment is cancelled automatically.',
      keyedInHoldStatus: 'Cancelled',
      keyedInHoldMoney: 'The uncaptured card authorization hold is released (voided) at once.',
      keyedInHoldNote:
        'The payment was never settled, so no cash leaves the drawer, and the driver assignment is cleared automatically.',
      paidCashStatus: 'Cancelled',
      paidCashMoney: 'You hand the exact cash back from the register drawer.',
      paidCashNote:
        'An order that was already done is marked returned, and the drawer adjustment is recorded in the audit summary.',
      unpaidStatus: 'Cancelled',
      unpaidMoney: '$0.00 moves: the payment processor is not called and no cash is paid out.',
      unpaidNote: 'The ticket closes and drops off the kitchen and dispatch boards.',
    },
    dispatchGate: {
      ticketLabel: 'Delivery #4031 · 742 Oak St · $38.40',
      kitchenStatusLabel: 'Tap Kitchen Stage:',
      statusPending: 'Pending',
      statusInProcess: 'In Process',
      statusReady: 'Ready',
      lockedBtn: 'Dispatch Locked (Kitchen Pending)',
      unlockedBtn: 'Dispatch to Available Driver',
      dispatchedBtn: 'Dispatched! Driver En Route',
      lockedReason: 'The kitchen has not started this order: move it to In Process or Ready first.',
      unlockedHint: 'The kitchen is active, so you can tap the blue dispatch button.',
      dispatchedSuccess: 'The order was assigned once the kitchen had cleared the gate.',
    },
    closeShiftGuards: {
      promptLabel: `Tap a ticket scenario to see how ${closeShift} treats it:`,
      chipPriorDone: 'Prior-Day Done',
      chipUncapturedHold: 'Uncaptured Hold',
      chipActiveDelivery: 'Active Delivery',
      chipOpenDriver: 'Open Driver Shift',
      badgeArchived: 'Archived',
      badgeAutoProtected: 'Auto-Protected',
      badgeSettleDispatch: 'Settle in Dispatch',
      priorDoneTitle: 'Eligible Prior-Day Completed / Stale Open',
      priorDoneBody: `Each has a checkbox; ${common.selectAll} leaves unpaid ones out. Closing archives the selected prior-day tickets and leaves today's active orders untouched.`,
      uncapturedHoldTitle: 'Pending Keyed-In Card Authorization',
      uncapturedHoldBody: `${closeShift} skips these orders by itself, so an uncaptured card hold and its pending tip are never orphaned.`,
      activeDeliveryTitle: 'Assigned or In-Transit Delivery',
      activeDeliveryBody: `The order stays open until the driver completes the delivery or it is returned to the queue in ${tabs.dispatch}.`,
      openDriverTitle: 'Unsettled Driver Cash Shift',
      openDriverBody: `${closeShift} archives old orders only. It flags open driver shifts with a link to ${reports.tabs.drivers}; their cash-on-delivery money is settled in ${tabs.dispatch}.`,
    },
  },
};
