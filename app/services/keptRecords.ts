import { storage } from '../../platform/storage';

/** Records of money that is still on its way, which must outlast the app. On a full device they last until it ends. */
export class KeptRecords<Kept> {
  private readonly known = new Map<string, Kept>();

  constructor(private readonly prefix: string) {}

  async keep(id: string | number, record: Kept): Promise<void> {
    const name = this.prefix + id;
    this.known.set(name, record);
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
    const stored = await storage.getAllKeys().catch(() => []);
    const names = new Set([...this.known.keys(), ...stored.filter((name) => name.startsWith(this.prefix))]);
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
