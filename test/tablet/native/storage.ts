import { soon } from './tasks';

type Tell = (error: null, result?: unknown) => void;

const disk = new Map<string, string>();
const toPair = (key: string) => [key, disk.get(key) ?? null];

/** What the tablet keeps while the app is closed. */
export const storage = {
  multiGet: (keys: string[], tell: Tell) => soon(() => tell(null, keys.map(toPair))),
  multiSet(pairs: [string, string][], tell: Tell) {
    for (const [key, value] of pairs) disk.set(key, value);
    soon(() => tell(null));
  },
  multiRemove(keys: string[], tell: Tell) {
    for (const key of keys) disk.delete(key);
    soon(() => tell(null));
  },
  getAllKeys: (tell: Tell) => soon(() => tell(null, [...disk.keys()])),
};
