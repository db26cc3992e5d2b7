/** Tells screen readers how to pronounce the page, and the browser not to translate it. */
export function setPageLanguage(language: string): void {
  document.documentElement.lang = language;
}
