// Texts beside the dictionary, whose keys are fixed. They are looked up after it.
export default {
  /** Why something failed, for the end of a sentence. */
  failure: {
    offline: 'there is no connection',
    unanswered: 'there is no answer',
  },
  outbox: {
    notStored:
      'The order could not be stored on this device. The cart and the payments entered are unchanged.',
    unreadable: 'Orders waiting on this device could not be read. A copy is kept on the device.',
    mergedOrder:
      'Order {{code}} was changed at another register, too. It has the dishes of both now: please check it.',
    tooLate: 'Order {{code}} was already paid. What was changed here came too late: {{changes}}.',
    placedApart:
      'Order {{code}} was paid or cancelled at another register. The dishes it could no longer take are order {{apart}} now.',
    soldApart:
      'Order {{code}} was changed at another register. What was paid here in cash is order {{apart}} now. Order {{code}} may still have the same dishes: please check it.',
  },
  checkout: {
    notCaptured: 'The card payment is not captured yet. It will be tried again automatically.',
  },
  payment: {
    backspace: 'Delete the last digit',
    feesMissing: 'Waiting for the card fees',
    releasing: 'Releasing card payments...',
    removeTender: 'Remove ${{amount}} {{method}}',
    notReleased: 'Not released yet',
    notReleasedTitle: 'Card Payment Not Released',
    notReleasedText: 'The card may still be charged. Please try again.',
    calledOff: 'This order is already paid or cancelled. Take no more money for it.',
    begunHeld: 'A cancelled card payment of {{payment}} is not released yet.',
    tooMuchText:
      '${{owed}} is owed now, but ${{taken}} was taken. Remove a payment, then take the new amount.',
    cardFirstTitle: 'Remove the Card Payment First',
    cardFirstText: 'Only then is it certain that this order is not paid yet.',
    leftHeldText:
      'Still on the card: {{payments}}. It will be released automatically as soon as the connection allows.',
    mayBePaidText: 'This order may already be paid: check the orders before you charge it again.',
    alreadyPaidTitle: 'Already Paid',
    alreadyPaidText:
      'These card payments belong to an order that is recorded and paid. Look for it in the orders before you charge again.',
    giveBackTitle: 'Give the Money Back?',
    giveBackText:
      'Already charged: {{payments}}. The money goes back to the card, and the order is not paid.',
    giveBackOnlyText: 'Already charged: {{payments}}. The money goes back to the card.',
    giveBack: 'Give Back',
    keep: 'Keep Payment',
    cartPaidText:
      'The order in the cart was recorded and paid by card before the register was interrupted. The cart is empty now.',
    cashPaidText:
      'Order {{code}} was paid in cash after all. Received: {{received}}. To give back: {{change}}.',
    maybeRecorded:
      'Nobody knows yet whether this payment was recorded. Press "{{action}}" again before you give any money back.',
    settling: 'Checking a card payment...',
    notSettledTitle: 'Card Payment Not Settled',
    notSettledText:
      'The guest may already have paid this order by card. That can only be checked with a connection: try again as soon as there is one.',
    givenBackTitle: 'Card Payment Given Back',
    givenBackText:
      'Back on the card: {{payments}}. No order was recorded for it. If the guest has the food, check that it was paid another way.',
  },
  cart: {
    timeRequired: 'Choose a time, or let the order be made right away.',
    timeOver: 'The chosen time has passed. Choose another one, or let the order be made right away.',
    paidStays: 'This order is already paid, so it stays. Only the cart was emptied.',
    notCancelledTitle: 'Order Not Cancelled',
    notCancelledText: 'Order {{code}} still stands and the kitchen may be cooking it: {{error}}',
    emptyCartOnly: 'Empty Cart Only',
    replaceTitle: 'Replace the Cart?',
    replaceText: 'Dishes in the cart will be lost if this order takes their place.',
    replace: 'Replace',
  },
  customers: {
    remove: 'Remove the customer from the order',
    notOnMenuTitle: 'No Longer on the Menu',
    notOnMenu: 'Left out of the order: {{dishes}}',
    notSaved: 'Customer Not Saved',
    addressNotSaved: 'Address Not Saved',
  },
  report: {
    noPayments: "The day's payments could not be loaded.",
    noDriver: 'Unassigned',
    allDeliveries: 'All',
    unpaidLeftOut_one:
      '{{count}} order is not paid. "{{selectAll}}" leaves it out; tick it to close it all the same.',
    unpaidLeftOut_other:
      '{{count}} orders are not paid. "{{selectAll}}" leaves them out; tick one to close it all the same.',
  },
  signIn: {
    noBusinesses: 'There is no business that {{email}} may open at the register. Ask your manager.',
    noMail: 'The mail server sends nothing to this address. Contact your administrator.',
    codeStillGood: 'The last code that was sent to you still works. Enter it, or ask for a new one later.',
    businessesFailed: 'Your businesses could not be loaded.',
    deviceFull:
      'The storage of this device is full, so the register cannot remember who works where. Free some space, then sign in again.',
  },
  fleet: {
    alreadySettled: 'This shift is already settled. Nothing is left to pay or collect.',
    amountTooHigh: 'An amount can be {{amount}} at most.',
    givenMeanwhile: '{{driver}} has got this order meanwhile.',
    noProfile:
      'Selected driver does not have an active Driver Profile yet. Please configure their Driver Profile before dispatching.',
    notKnownSettled:
      'There was no answer, so nobody knows yet whether the shift is settled. Confirm again to find out.',
    driversNotLoaded: 'The drivers could not be loaded.',
    shiftsNotLoaded: 'The driver shifts could not be loaded. They appear by themselves.',
    stillOut: '{{driver}} still has a delivery under way.',
    cardsHeld:
      'Complete first: {{codes}}. Their cards are not charged yet, and a tip added later is not part of this settlement.',
    tipByHandTitle: 'Pay the Tip by Hand',
    tipByHand:
      'The shift of {{driver}} is already settled. Hand over the tip of order {{code}} yourself: {{amount}}.',
  },
  /** Under the words that drivers' profiles use. */
  vehicles: {
    car: 'Car',
    bicycle: 'Bicycle',
    bike: 'Bike',
    scooter: 'Scooter',
    motorcycle: 'Motorcycle',
    van: 'Van',
  },
  printJob: {
    hiddenBytes: '+{{count}} bytes',
  },
  orderList: {
    changedTitle: 'Order Has Changed',
    statusNow: 'Order {{code}} is now: {{status}}.',
    alreadyPaid: 'Order {{code}} is already paid.',
    otherDishes:
      'Somebody else has changed order {{code}}. Its dishes and yours are in the cart now: check them, then go on.',
    otherHandover: 'Somebody else has changed order {{code}}: {{changes}}. Check the cart, then go on.',
    restApart:
      'Order {{code}} is already paid. The dishes it could no longer take are still in the cart, as a new order.',
    cancelledApart:
      'Order {{code}} was cancelled at another register. What was in the cart is a new order now.',
    notLoaded: 'Orders Could Not Be Loaded',
    partGivenBack: 'Back on the card: {{payments}}. The other payments of this order still stand.',
    noAnswerTitle: 'No Answer Yet',
    maybeCompleted:
      'There was no answer, so nobody knows yet whether order {{code}} was completed. The list shows it as soon as there is a connection.',
    notCancelledYet:
      'There was no answer, so nobody knows yet whether the order was cancelled. Confirm again to find out.',
  },
  settingsTab: {
    channels: { production: 'production' },
    portRefused: 'The port must be a number from 1 to 65535.',
    noPackage: 'It is not known where the app can be downloaded.',
    releaseHostRefused: 'The release host refused to answer ({{status}}).',
    onlyManagers: 'Only a manager can change the payment mode.',
    leaveOrders: '"{{action}}" leaves them open for your colleagues.',
    ordersStayOpen_one: '{{count}} order stays open',
    ordersStayOpen_other: '{{count}} orders stay open',
    whyOrdersStay: 'They are not paid yet, on the road, due later, or new.',
    cardsHeld: 'Cards not charged yet: {{codes}}. The money comes when each of these orders is completed.',
    whyOthersStay: 'The others are not paid yet, on the road, due later, or new.',
    clockedOut: 'Clocked out successfully!',
    ordersNotClosed: 'Orders not closed',
    checkOrders: 'You are clocked out. Look in the orders tab for what is still open.',
    hoursNotLoaded: 'Your work hours could not be loaded.',
    modeNotChanged: 'Payment Mode Not Changed',
    notDownloaded: 'Download Not Started',
    switching: 'Changing location...',
    scanningBluetooth: 'Scanning Bluetooth...',
    scanningUsb: 'Scanning USB...',
    discovering: 'Discovering...',
    pairing: 'Pairing...',
    pairingReader: 'Pairing with Stripe Terminal reader...',
    pairingHint:
      'Keep the reader powered on and accept any Bluetooth pairing prompt. First pairing may take up to 15 seconds.',
    simulationNeedsTest: 'Switch Stripe Payment Mode to Sandbox Test first to use simulated readers.',
  },
  cardReader: {
    locationNeeded: 'Location Permission Needed',
    allowLocation:
      "Card readers only work while the app may use the tablet's location. Allow it in the app's settings, then search again.",
    turnOnLocation:
      "Card readers only work while the tablet's location is on. Turn it on in the tablet's settings, then search again.",
    openSettings: 'Open Settings',
  },
  signOut: {
    savedOrder: 'Saved',
    waitingTitle: 'Not Sent Yet',
    waiting:
      '{{list}}\n\nThis stays on this device until somebody of the same business signs in here again. Log out anyway?',
    moreOrders_one: 'and {{count}} more order',
    moreOrders_other: 'and {{count}} more orders',
    cards_one: '{{count}} card payment that is not settled',
    cards_other: '{{count}} card payments that are not settled',
  },
  shell: {
    collapseSidebar: 'Collapse the sidebar',
    expandSidebar: 'Expand the sidebar',
    failedOrdersBadge_one: '{{count}} Order Sync Failed',
    failedOrdersBadge_other: '{{count}} Order Syncs Failed',
    failedOrdersTitle: 'Orders Failed to Sync',
    failedOrdersBody:
      '{{count}} offline order(s) failed permanently after 3 sync attempts and require manager review:\n\n{{details}}',
    cashPaidItem: 'Order {{key}} ({{amount}}, paid in cash): {{reason}}',
  },
};
