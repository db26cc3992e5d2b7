import { getCurrentTenantScope } from '../utils/authStorage';
import type { Id } from './types';

type MaybeId = Id | null | undefined;

export interface ScopeArguments {
  businessId?: MaybeId;
  locationId?: MaybeId;
}

export interface ResolvedScope {
  businessId: number;
  locationId: number | null;
}

/** The given business, else the active one. Without either, nothing may be sent. */
export function requireBusinessId(businessId?: MaybeId): number {
  const id = Number(businessId ?? getCurrentTenantScope().businessId);
  if (!id) throw new Error('Missing active business_id in TenantScope.');
  return id;
}

/** The given location, else the active one; null stands for every location of the business. */
export function resolveLocationId(locationId?: MaybeId): number | null {
  const id = locationId ?? getCurrentTenantScope().locationId;
  return id == null ? null : Number(id);
}

export function resolveScope({ businessId, locationId }: ScopeArguments = {}): ResolvedScope {
  return { businessId: requireBusinessId(businessId), locationId: resolveLocationId(locationId) };
}
