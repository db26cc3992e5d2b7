import { vi } from 'vitest';
import { PATIENCE_MS } from './patience.mts';

// Unlike those of `expect.poll` and of the testing library, these limits have no setting.
const { waitFor, waitUntil } = vi;
Object.assign(vi, {
  waitFor: (check, options = PATIENCE_MS) => waitFor(check, options),
  waitUntil: (check, options = PATIENCE_MS) => waitUntil(check, options),
} satisfies Partial<typeof vi>);
