import { storage } from '../../platform/storage';

/** Records of money that is still on its way, which must outlast the app. On a full device they last until it ends. */
export class KeptRecords<Kept> {
  private readonly known = new Map<string, Kept>();
  /** What this run of the app looks after, or has dropped: a full device may refuse that, too. */
  private readonly ownNames = new Set<string>();

  constructor(private readonly prefix: string) {}

  async keep(id: string | number, record: Kept): Promise<void> {
    const name = this.prefix + id;
    this.known.set(name, record);
    this.ownNames.add(name);
    await storage.setItem(name, JSON.stringify(record)).catch(warn);
  }

  async drop(id: string | number): Promise<void> {
    const name = this.prefix + id;
    this.known.delete(name);
    this.ownNames.add(name);
    await storage.removeItem(name).catch(warn);
  }

  /** Nobody here waits for its outcome any more. */
  leave(id: string | number): void {
    const name = this.prefix + id;
    if (this.known.has(name)) this.ownNames.delete(name);
  }

  isLeft(id: string | number): boolean {
    return !this.ownNames.has(this.prefix + id);
  }

  /** Without a look at the disk: what this run of the app has kept. */
  peek(id: string | number): Kept | undefined {
    return this.known.get(this.prefix + id);
  }

  find(id: string | number): Promise<Kept | null> {
    return this.read(this.prefix + id);
  }

  async findAll(): Promise<Kept[]> {
    return this.readAll(await this.names());
  }

  /** What this run of the app or an earlier one has left, and nobody has kept anew. */
  async findLeft(): Promise<Kept[]> {
    return this.readAll((await this.names()).filter((name) => !this.ownNames.has(name)));
  }

  private async names(): Promise<string[]> {
    const stored = await storage.getAllKeys().catch(() => []);
    const own = stored.filter((name) => name.startsWith(this.prefix));
    return [...new Set([...this.known.keys(), ...own])];
  }

  private async readAll(names: Iterable<string>): Promise<Kept[]> {
    const records = await Promise.all(Array.from(names, (name) => this.read(name)));
    return records.filter((record) => record !== null);
  }

  private async read(name: string): Promise<Kept | null> {
    const known = this.known.get(name);
    if (known) return known;
    try {
      return JSON.parse((await storage.getItem(name)) ?? 'null');
    } catch (error) {
      warn(error);
      return null;
    }
  }
}

const warn = (error: unknown) => console.warn('[keptRecords] The device refused a record:', error);
