/** What one device keeps, for tests in which the app ends and starts anew. */
export function deviceStorage() {
  const disk = new Map<string, string>();
  const storage = {
    getItem: async (key: string) => disk.get(key) ?? null,
    setItem: async (key: string, value: string) => void disk.set(key, value),
    removeItem: async (key: string) => void disk.delete(key),
    getAllKeys: async () => [...disk.keys()],
    multiRemove: async (keys: readonly string[]) => keys.forEach((key) => disk.delete(key)),
  };
  return { disk, storage };
}
