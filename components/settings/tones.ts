/** What is running or takes real money, and what needs a second look. */
export const GREEN = { strong: '#047857', border: '#6EE7B7', faint: '#ECFDF5' } as const;
export const AMBER = { strong: '#B45309', border: '#FCD34D', faint: '#FFFBEB' } as const;
