/*
 * Declares the training as data: six modules, each a list of steps with a tab, the elements to
 * point at and the keys of its texts. Small helpers derive the repeated parts, so that a step
 * spells out only what is its own. Three kinds of strings tie this data to other code: target ids
 * to the marked elements, awaited events to what those elements report, and text keys to the
 * dictionary.
 */
import type { TourStep, TrainingModule } from './types';

type StepTexts = Pick<TourStep, 'badgeKey' | 'titleKey' | 'contentKey' | 'highlightKeys'>;

/**
 * Builds a step's text keys from its dictionary name: texts('pay2Split', 2) gives the keys
 * tour.steps.pay2Split.badge, .title and .content, and highlights ending in .h1 and .h2. With a
 * count of 0 the highlight list is empty. The count must equal the number of tips in the
 * dictionary, or the catalogue test fails.
 */
function texts(name: string, tipCount: 0 | 2 | 3): StepTexts {
  const prefix = `tour.steps.${name}`;
  return {
    badgeKey: `${prefix}.badge`,
    titleKey: `${prefix}.title`,
    contentKey: `${prefix}.content`,
    highlightKeys: ['h1', 'h2', 'h3'].slice(0, tipCount).map((tip) => `${prefix}.${tip}`),
  };
}

/** A step that goes on once the user has really tapped the highlighted element. */
const awaitsTap = (name: string, waitForEvent: string) =>
  ({
    stepType: 'action',
    allowTargetInteraction: true,
    waitForEvent,
    actionPromptKey: `tour.steps.${name}.actionPrompt`,
  }) as const;

type ModuleLook = Pick<TrainingModule, 'icon' | 'accentColor' | 'route'>;
/**
 * The module id is left out because trainingModule stamps it on each step, so a step can't name a
 * module other than the one that holds it.
 */
type StepOfModule = Omit<TourStep, 'moduleId'>;

/**
 * The id and the name serve different ends. The id, such as 'orders-create', identifies the module
 * in jumps and in the stored progress, where an id that is no longer known is dropped on reading.
 * The name, such as 'ordersCreate', only forms the text keys. Renaming an id therefore makes users
 * lose that module's completion, while renaming a name needs the same change in the dictionary.
 */
function trainingModule(id: string, name: string, look: ModuleLook, steps: StepOfModule[]): TrainingModule {
  const prefix = `tour.modules.${name}`;
  return {
    id,
    ...look,
    titleKey: `${prefix}.title`,
    shortTitleKey: `${prefix}.shortTitle`,
    descriptionKey: `${prefix}.description`,
    durationKey: `${prefix}.duration`,
    steps: steps.map((step) => ({ ...step, moduleId: id })),
  };
}

/**
 * The browsing step gives its name to both awaitsTap and texts, and the two must agree for the
 * prompt and the other texts to come from one dictionary entry. It goes on by itself only if a
 * marked element reports exactly 'pos-category-tap'.
 */
const ordersCreate = trainingModule(
  'orders-create',
  'ordersCreate',
  { icon: 'fast-food-outline', accentColor: '#CD0C22', route: 'pos' },
  [
    {
      id: 'create-1-type',
      route: 'pos',
      targets: ['pos-order-type', 'pos-cart-panel'],
      stepType: 'spotlight',
      icon: 'restaurant-outline',
      ...texts('create1Type', 3),
    },
    {
      id: 'create-2-browse',
      route: 'pos',
      targets: ['pos-category-tabs', 'pos-left-panel'],
      ...awaitsTap('create2Browse', 'pos-category-tap'),
      icon: 'search-outline',
      ...texts('create2Browse', 2),
    },
    {
      id: 'create-3-modifiers',
      route: 'pos',
      targets: ['pos-product-grid', 'pos-left-panel'],
      stepType: 'spotlight',
      icon: 'options-outline',
      ...texts('create3Modifiers', 3),
    },
    {
      id: 'create-4-finish',
      route: 'pos',
      targets: ['pos-cart-actions', 'pos-cart-panel'],
      stepType: 'spotlight',
      icon: 'cart-outline',
      ...texts('create4Finish', 3),
    },
  ],
);

/**
 * The last step lies on another tab than the first two, so the finder switches from 'pos' to
 * 'orders' when it is reached. Its targets run from the table to the tab button, which leaves
 * something to point at when the table can't be measured.
 */
const payments = trainingModule(
  'payments',
  'payments',
  { icon: 'card-outline', accentColor: '#059669', route: 'pos' },
  [
    {
      id: 'pay-1-methods',
      route: 'pos',
      targets: ['pos-charge-btn', 'pos-cart-actions'],
      stepType: 'spotlight',
      icon: 'card-outline',
      ...texts('pay1Methods', 3),
    },
    {
      id: 'pay-2-split',
      route: 'pos',
      targets: ['pos-charge-btn', 'pos-cart-panel'],
      stepType: 'simulator',
      interactiveId: 'split-payment',
      icon: 'cash-outline',
      ...texts('pay2Split', 2),
    },
    {
      id: 'pay-3-collect',
      route: 'orders',
      targets: ['orders-table-area', 'orders-content', 'tab-orders'],
      stepType: 'spotlight',
      icon: 'wallet-outline',
      ...texts('pay3Collect', 3),
    },
  ],
);

/**
 * The module's route is 'saved', yet three of its four steps are on 'orders': the finder goes by
 * the route of the step, not by that of the module.
 */
const ordersUpdate = trainingModule(
  'orders-update',
  'ordersUpdate',
  { icon: 'create-outline', accentColor: '#2563EB', route: 'saved' },
  [
    {
      id: 'update-1-saved',
      route: 'saved',
      targets: ['saved-table-area', 'saved-content', 'tab-saved'],
      stepType: 'spotlight',
      icon: 'bookmark-outline',
      ...texts('update1Saved', 3),
    },
    {
      id: 'update-2-rules',
      route: 'orders',
      targets: ['orders-status-tabs', 'orders-content'],
      ...awaitsTap('update2Rules', 'orders-status-tap'),
      icon: 'shield-checkmark-outline',
      ...texts('update2Rules', 2),
    },
    {
      id: 'update-3-status',
      route: 'orders',
      targets: ['orders-table-area', 'orders-content'],
      stepType: 'spotlight',
      icon: 'sync-outline',
      ...texts('update3Status', 3),
    },
    {
      id: 'update-4-quiz',
      route: 'orders',
      targets: ['orders-table-area', 'orders-content'],
      stepType: 'quiz',
      interactiveId: 'update-rules-quiz',
      icon: 'help-circle-outline',
      ...texts('update4Quiz', 0),
    },
  ],
);

/**
 * In both steps 'orders-content' comes second, so it is highlighted only when the more precise
 * element has no usable place on screen.
 */
const cancelRefund = trainingModule(
  'cancel-refund',
  'cancelRefund',
  { icon: 'return-down-back-outline', accentColor: '#DC2626', route: 'orders' },
  [
    {
      id: 'refund-1-auth',
      route: 'orders',
      targets: ['orders-table-area', 'orders-content'],
      stepType: 'spotlight',
      icon: 'key-outline',
      ...texts('refund1Auth', 3),
    },
    {
      id: 'refund-2-outcomes',
      route: 'orders',
      targets: ['orders-stats-bar', 'orders-content'],
      stepType: 'simulator',
      interactiveId: 'cancel-refund-outcomes',
      icon: 'receipt-outline',
      ...texts('refund2Outcomes', 0),
    },
  ],
);

/**
 * All four steps share one tab, so going from one to the next needs no switch. The catalogue test
 * names this module's index and step count, so both must be changed there too.
 */
const dispatch = trainingModule(
  'dispatch',
  'dispatch',
  { icon: 'bicycle-outline', accentColor: '#7C3AED', route: 'dispatch' },
  [
    {
      id: 'dispatch-1-gate',
      route: 'dispatch',
      targets: ['dispatch-orders-panel', 'dispatch-content', 'tab-dispatch'],
      stepType: 'simulator',
      interactiveId: 'dispatch-kitchen-gate',
      icon: 'flame-outline',
      ...texts('dispatch1Gate', 0),
    },
    {
      id: 'dispatch-2-assign',
      route: 'dispatch',
      targets: ['dispatch-driver-tabs', 'dispatch-drivers-panel', 'dispatch-content'],
      ...awaitsTap('dispatch2Assign', 'dispatch-pool-tap'),
      icon: 'people-outline',
      ...texts('dispatch2Assign', 2),
    },
    {
      id: 'dispatch-3-manage',
      route: 'dispatch',
      targets: ['dispatch-orders-panel', 'dispatch-drivers-panel'],
      stepType: 'spotlight',
      icon: 'swap-horizontal-outline',
      ...texts('dispatch3Manage', 3),
    },
    {
      id: 'dispatch-4-cash',
      route: 'dispatch',
      targets: ['dispatch-top-actions', 'dispatch-stats-bar'],
      stepType: 'spotlight',
      icon: 'print-outline',
      ...texts('dispatch4Cash', 3),
    },
  ],
);

/**
 * The last two steps need their screen prepared: beforeEnter asks for the sales section or for a
 * scroll to the work hours, and the finder passes the step to the screen hooks for this. Without a
 * hook for that tab, the request has no effect on the screen.
 */
const closeShift = trainingModule(
  'close-shift',
  'closeShift',
  { icon: 'lock-closed-outline', accentColor: '#D97706', route: 'reports' },
  [
    {
      id: 'shift-1-reports',
      route: 'reports',
      targets: ['reports-header-tabs', 'reports-date-strip', 'tab-reports'],
      ...awaitsTap('shift1Reports', 'reports-section-tap'),
      icon: 'bar-chart-outline',
      ...texts('shift1Reports', 2),
    },
    {
      id: 'shift-2-close',
      route: 'reports',
      targets: ['reports-close-shift-btn', 'reports-sales-toolbar', 'reports-header-tabs'],
      stepType: 'simulator',
      interactiveId: 'close-shift-guards',
      beforeEnter: { reportSection: 'sales' },
      icon: 'lock-closed-outline',
      ...texts('shift2Close', 0),
    },
    {
      id: 'shift-3-clockout',
      route: 'settings',
      targets: ['settings-work-hours', 'settings-tour-section', 'tab-settings'],
      stepType: 'spotlight',
      beforeEnter: { scrollTo: 'work-hours' },
      icon: 'time-outline',
      ...texts('shift3Clockout', 3),
    },
  ],
);

/**
 * The order here is the order of the full training and sets each moduleIndex. Ids must be unique,
 * because a lookup stops at the first match.
 */
export const POS_TRAINING_MODULES: readonly TrainingModule[] = [
  ordersCreate,
  payments,
  ordersUpdate,
  cancelRefund,
  dispatch,
  closeShift,
];
