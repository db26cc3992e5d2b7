import { storage } from '../../platform/storage';

/** Records of money that is still on its way, which must outlast the app. On a full device they last until it ends. */
export class KeptRecords<Kept> {
  private readonly known = new Map<string, Kept>();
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
    await storage.removeItem(name).catch(warn);
  }

  /** Without a look at the disk: what this run of the app has kept. */
  peek(id: string | number): Kept | undefined {
    return this.known.get(this.prefix + id);
  }

  find(id: string | number): Promise<Kept | null> {
    return this.read(this.prefix + id);
  }

  async findAll(): Promise<Kept[]> {
    return this.readAll(new Set([...this.known.keys(), ...(await this.storedNames())]));
  }

  /** What earlier runs of the app have left and this one has not kept anew. */
  async findLeft(): Promise<Kept[]> {
    const names = await this.storedNames();
    return this.readAll(names.filter((name) => !this.ownNames.has(name)));
  }

  private async storedNames(): Promise<string[]> {
    const names = await storage.getAllKeys().catch(() => []);
    return names.filter((name) => name.startsWith(this.prefix));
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
