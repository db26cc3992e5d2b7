/**
 * Nothing imports this file. The compiler checks here that each Android file offers all that its browser file does:
 * the rest of the code is only compiled against the browser's.
 */
type Same<Browser, Android extends Browser> = [Browser, Android];

export type Variants = [
  Same<typeof import('./alert'), typeof import('./alert.native')>,
  Same<typeof import('./browser'), typeof import('./browser.native')>,
  Same<typeof import('./cardEntry'), typeof import('./cardEntry.native')>,
  Same<typeof import('./cardReader'), typeof import('./cardReader.native')>,
  Same<typeof import('./closeBeneath'), typeof import('./closeBeneath.native')>,
  Same<typeof import('./documents'), typeof import('./documents.native')>,
  Same<typeof import('./haptics'), typeof import('./haptics.native')>,
  Same<typeof import('./location'), typeof import('./location.native')>,
  Same<typeof import('./network'), typeof import('./network.native')>,
  Same<typeof import('./pageLanguage'), typeof import('./pageLanguage.native')>,
  Same<typeof import('./permissions'), typeof import('./permissions.native')>,
  Same<typeof import('./picture'), typeof import('./picture.native')>,
  Same<typeof import('./rising'), typeof import('./rising.native')>,
  Same<typeof import('./storage'), typeof import('./storage.native')>,
  Same<typeof import('./tcp'), typeof import('./tcp.native')>,
  Same<typeof import('./updates'), typeof import('./updates.native')>,
  Same<typeof import('./uuid'), typeof import('./uuid.native')>,
];
