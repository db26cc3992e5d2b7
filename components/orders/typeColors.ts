const COLORS = new Map([
  ['dine-in', { color: '#0284C7', background: '#E0F2FE' }],
  ['delivery', { color: '#92400E', background: '#FEF3C7' }],
]);
const OTHER = { color: '#4B5563', background: '#F3F4F6' };

/** How the guest gets the order, told by colour. */
export const typeColorsOf = (type: string) => COLORS.get(type) ?? OTHER;
