/** What one device keeps, for tests in which the app ends and starts anew. */
export function deviceStorage() {
  const disk = new Map<string, string>();
  let latest: object | null = null;

  /** The disk as one start of the app sees it. The timers of the one before go on, but nothing of it is written any more. */
  const open = () => {
    const storage = {
      getItem: async (key: string) => disk.get(key) ?? null,
      setItem: async (key: string, value: string) => {
        if (storage === latest) disk.set(key, value);
      },
      removeItem: async (key: string) => {
        if (storage === latest) disk.delete(key);
      },
      getAllKeys: async () => [...disk.keys()],
      multiRemove: async (keys: readonly string[]) => {
        if (storage === latest) keys.forEach((key) => disk.delete(key));
      },
    };
    latest = storage;
    return storage;
  };
  return { disk, open, storage: open() };
}
