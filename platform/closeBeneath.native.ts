import type * as Base from './closeBeneath';

/** The toolkit can't take views from a tablet's keyboard. */
export const closeBeneath: typeof Base.closeBeneath = () => () => {};
