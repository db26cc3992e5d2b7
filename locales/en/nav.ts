export default {
  tabs: {
    pos: 'Menu',
    saved: 'Saved',
    orders: 'Orders',
    dispatch: 'Dispatch',
    reports: 'Reports',
    settings: 'Settings',
  },
  header: {
    screenAwakeOn: 'Screen Awake: ON',
    screenAwake: 'Screen Awake',
    online: 'Online',
    offline: 'Offline',
    syncing: 'Syncing ({{count}})',
    offlineQueued: 'Offline ({{count}} queued)',
    noLocationSelected: 'No location selected',
    deadLetterCashBadge_one: '{{count}} Cash Sync Failed',
    deadLetterCashBadge_other: '{{count}} Cash Syncs Failed',
    deadLetterCashTitle: 'Cash Orders Failed to Sync',
    deadLetterCashBody:
      '{{count}} cash-paid offline order(s) failed permanently after 3 sync attempts and require manager review: {{details}}',
    deadLetterCashItem: 'Order {{key}} ({{amount}}): {{reason}}',
    deadLetterRetryAll: 'Retry All',
    deadLetterDismissAll: 'Dismiss',
  },
  loading: 'Loading...',
};
