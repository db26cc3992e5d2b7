import { fetchAbandonedOrders } from '../../app/data/orders/reads';
import type { Id } from '../../app/data/types';
import { getActiveRestaurantId, getBusinessId } from '../../app/services/getBusinessId';
import { at, isRecord, messageOf } from '../../app/shared/fields';
import { getScopeVersion, scopedStorageKey } from '../../app/utils/authStorage';
import { storage } from '../../platform/storage';
import { filterSavedOrders, type SavedOrdersFilter } from './listing';
import { transformOrder } from './savedOrder';
import type { SavedOrder } from './types';

const FRESH_MS = 300_000;
const LONGEST_LIST = 100;

interface CachedOrders {
  businessId: number | null;
  locationId: number | null;
  data: SavedOrder[];
  lastFetch: number | null;
}

const areOrders = (stored: unknown) =>
  Array.isArray(stored) && stored.every((order) => Array.isArray(at(order, 'items')));

const NOTHING: CachedOrders = { businessId: null, locationId: null, data: [], lastFetch: null };

/** The saved orders of the active location: at once from the device, then from the backend. */
export class SavedOrdersCache {
  cache = NOTHING;
  /** Whether the list is one that the device or the backend had, as opposed to an empty start. */
  cacheLoaded = false;
  fetchPromise: Promise<SavedOrder[]> | null = null;
  private fetchVersion = 0;

  /** Before the first read, an empty list only says that this device has parked nothing. */
  get isKnown(): boolean {
    return this.cache.data.length > 0 || this.cache.lastFetch !== null;
  }

  readonly transformOrder = transformOrder;
  readonly getBusinessId = getBusinessId;
  readonly getActiveRestaurantId = getActiveRestaurantId;

  getScopedCacheKey(businessId: Id | null, locationId: Id | null): string {
    return scopedStorageKey('abandoned_orders_cache_v3', businessId, locationId);
  }

  async getSavedOrders(filter: SavedOrdersFilter = {}): Promise<SavedOrder[]> {
    await this.ensureCache();
    return filterSavedOrders(this.cache.data, filter);
  }

  /** What the device knows of them, at once. */
  async getKnownOrders(): Promise<SavedOrder[]> {
    await this.openCache();
    return filterSavedOrders(this.cache.data, {});
  }

  refreshCache(): Promise<void> {
    return this.ensureCache(true);
  }

  async ensureCache(force = false): Promise<void> {
    await this.openCache();
    const { businessId, locationId } = this.cache;
    if (businessId && (force || this.needsRefresh(businessId, locationId))) await this.loadAllDraftOrders();
  }

  needsRefresh(businessId: number | null, locationId: number | null): boolean {
    const { lastFetch } = this.cache;
    return (
      !this.isOf(businessId, locationId) || lastFetch === null || Math.abs(Date.now() - lastFetch) > FRESH_MS
    );
  }

  /** Callers at the same time share one read, unless the location changed in between. */
  loadAllDraftOrders(): Promise<SavedOrder[]> {
    const version = getScopeVersion();
    if (this.fetchPromise && this.fetchVersion === version) return this.fetchPromise;
    const load = this.readBackend(version).finally(() => {
      if (this.fetchPromise === load) this.fetchPromise = null;
    });
    this.fetchPromise = load;
    this.fetchVersion = version;
    return load;
  }

  async loadFromStorage(businessId: number | null, locationId: number | null): Promise<boolean> {
    if (!businessId || !locationId) return false;
    const before = this.cache;
    const stored = await this.readStored(businessId, locationId);
    // What came meanwhile is newer, or another location's.
    if (!stored || this.cache !== before) return false;
    this.cache = { businessId, locationId, data: stored.data ?? [], lastFetch: stored.lastFetch ?? null };
    this.cacheLoaded = true;
    return true;
  }

  saveCache(): Promise<void> {
    return this.store(this.cache);
  }

  private async store({ businessId, locationId, data, lastFetch }: CachedOrders): Promise<void> {
    if (!businessId || !locationId) return;
    const key = this.getScopedCacheKey(businessId, locationId);
    await storage.setItem(key, JSON.stringify({ data, lastFetch })).catch(() => {});
  }

  clearCache(): void {
    this.cache = NOTHING;
    this.cacheLoaded = false;
  }

  /** To be called when saved orders changed in the backend by another way than this service. */
  async expireCache(): Promise<void> {
    await this.openCache();
    this.cache = { ...this.cache, lastFetch: null };
    await this.saveCache();
  }

  async removeOrderLocally(orderId: Id | null | undefined): Promise<void> {
    await this.changeList((orders) => orders.filter(({ id }) => id !== Number(orderId)));
  }

  /**
   * Changes a list on this device: the active location's, or that of the order's location when it was left meanwhile.
   * It is opened first, since what the device had would replace it later.
   */
  protected async changeList(
    change: (orders: SavedOrder[]) => SavedOrder[],
    order?: Pick<SavedOrder, 'businessId' | 'locationId'>,
  ): Promise<void> {
    await this.openCache();
    if (order && !this.isOf(order.businessId, order.locationId)) {
      const { businessId, locationId } = order;
      const { data = [], lastFetch = null } = (await this.readStored(businessId, locationId)) ?? {};
      await this.store({ businessId, locationId, data: change(data), lastFetch });
      return;
    }
    this.cache = { ...this.cache, data: change(this.cache.data) };
    await this.saveCache();
  }

  /** Makes the list that of the active location, as far as the device knows it. */
  private async openCache(): Promise<void> {
    const [businessId, locationId] = await Promise.all([getBusinessId(), getActiveRestaurantId()]);
    if (!businessId || !locationId) {
      this.clearCache();
      return;
    }
    if (!this.isOf(businessId, locationId)) {
      this.cache = { ...NOTHING, businessId, locationId };
      this.cacheLoaded = false;
    }
    if (!this.cacheLoaded) await this.loadFromStorage(businessId, locationId);
  }

  private isOf(businessId: number | null, locationId: number | null): boolean {
    return this.cache.businessId === businessId && this.cache.locationId === locationId;
  }

  private async readBackend(version: number): Promise<SavedOrder[]> {
    try {
      const [businessId, locationId] = await Promise.all([getBusinessId(), getActiveRestaurantId()]);
      const rows =
        businessId && locationId
          ? await fetchAbandonedOrders({ businessId, locationId, limit: LONGEST_LIST })
          : [];
      if (getScopeVersion() === version) {
        const data = rows.map((row) => transformOrder(row));
        this.cache = { businessId, locationId, data, lastFetch: Date.now() };
        this.cacheLoaded = true;
        await this.saveCache();
      }
    } catch (error) {
      console.warn('[SavedService] loadAllDraftOrders error:', messageOf(error) || error);
    }
    return this.cache.data;
  }

  private async readStored(businessId: number, locationId: number): Promise<Partial<CachedOrders> | null> {
    try {
      const text = await storage.getItem(this.getScopedCacheKey(businessId, locationId));
      const stored: unknown = JSON.parse(text ?? 'null');
      return isRecord(stored) && areOrders(stored.data ?? []) ? stored : null;
    } catch {
      return null;
    }
  }
}
