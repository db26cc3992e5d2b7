import type * as Base from './pageLanguage';

/** A tablet's screen reader speaks the language of the tablet. */
export const setPageLanguage: typeof Base.setPageLanguage = () => {};
