/** The service that brings new script bundles over the air. */
export interface BundleUpdates {
  isEnabled: boolean;
  /** Of the installed build. */
  runtimeVersion: string | null;
  /** Of the running bundle; null when none was ever fetched. */
  updateId: string | null;
  channel: string | null;
  /** Whether the running bundle is the one inside the installed package. */
  isEmbeddedLaunch: boolean;
  check: () => Promise<{ isAvailable: boolean; manifestId: string | null }>;
  fetch: () => Promise<{ isNew: boolean; manifestId: string | null }>;
  /** Restarts the app on the fetched bundle. */
  reload: () => Promise<void>;
}

/** Null where there is none: a browser loads the newest bundle by itself. */
export const bundleUpdates: BundleUpdates | null = null;
