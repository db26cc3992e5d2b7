/**
 * Nothing imports this file. The compiler checks here that each Android file offers all that its browser file does:
 * the rest of the code is only compiled against the browser's.
 */
type Same<Browser, Android extends Browser> = [Browser, Android];

export type Variants = [
  Same<typeof import('./alert'), typeof import('./alert.native')>,
  Same<typeof import('./network'), typeof import('./network.native')>,
  Same<typeof import('./storage'), typeof import('./storage.native')>,
  Same<typeof import('./uuid'), typeof import('./uuid.native')>,
];
