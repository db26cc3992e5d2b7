import { storage } from '../../../platform/storage';

/** Where the auth client keeps the sign-in. */
export class SignInStore {
  /** Set once the backend has refused this token: then it has run out, whatever its stored end says. */
  refusedToken: string | null = null;
  /** What a full device didn't take, for as long as the app runs: the register must sell on it, too. */
  private readonly unwritten = new Map<string, string>();

  /** Whether it is still there after a restart of the app. */
  isWritten(): boolean {
    return this.unwritten.size === 0;
  }

  async getItem(key: string): Promise<string | null> {
    const text = this.unwritten.get(key) ?? (await storage.getItem(key));
    if (!this.refusedToken || !text?.includes(this.refusedToken)) return text;
    return text.replace(/"expires_at":\d+/, '"expires_at":1');
  }

  async setItem(key: string, value: string): Promise<void> {
    try {
      await storage.setItem(key, value);
      this.unwritten.delete(key);
    } catch (error) {
      console.warn('[SignInStore] The sign-in could not be written:', error);
      this.unwritten.set(key, value);
    }
  }

  async removeItem(key: string): Promise<void> {
    this.unwritten.delete(key);
    await storage.removeItem(key);
  }
}
