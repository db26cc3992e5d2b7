/** Of the training itself: its light, its progress, and modules without a colour of their own. */
export const ACCENT = '#E11D48';
export const BORDER = '#E4E4E7';
export const TRACK = '#F4F4F5';
