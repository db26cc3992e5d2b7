import type { WorkingHours } from '../../shared/hours';
import type { Business, Id, Location, Merchant, TerminalLocation, Website } from '../types';

/** The connected accounts of a merchant; an id that can't take payments is null. */
export interface MerchantAccounts {
  stripeAccountId: string | null;
  liveAccountId: string | null;
  testAccountId: string | null;
}

export interface MerchantAccountInfo extends MerchantAccounts {
  businessId: number;
  locationId: Id | null;
  testMode: boolean;
  merchant: Merchant | null;
}

/** All that the register needs to know of its business and location to take payments, read at once. */
export interface PosBootstrapContext extends MerchantAccounts {
  business: Business | null;
  location: Location | null;
  merchant: Merchant | null;
  website: Website | null;
  working_hours: WorkingHours | null;
  terminal_location: TerminalLocation | null;
  testMode: boolean;
}

/** The context together with the business and location it was read for. */
export interface ScopedPosBootstrapContext extends PosBootstrapContext {
  businessId: number;
  locationId: number | null;
}
