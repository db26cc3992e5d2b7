// Rows and records as the backend sends them: its own field names, money in whole cents, times as ISO texts.
import type { WorkingHours } from '../shared/hours';

export type JsonRecord = Record<string, unknown>;
export type IsoTime = string;
/** Ids are whole numbers; routes and stored records may hold them as text. */
export type Id = number | string;

export interface CustomerAddressEntry {
  street?: string | null;
  apt?: string | null;
  formatted?: string | null;
  city?: string | null;
  state?: string | null;
  /** `zip` and `postcode` hold the same text. */
  zip?: string | null;
  postcode?: string | null;
  lat?: number | null;
  lng?: number | null;
  place_id?: string | null;
  /** Names of `apt` in older entries. */
  apartment?: string | null;
  unit?: string | null;
}

export interface Customer {
  id: number;
  business_id: number;
  name: string | null;
  phone: string | null;
  email: string | null;
  /** Older entries may be a JSON text of an address, a plain street or empty. */
  addresses: (CustomerAddressEntry | string | null)[] | null;
  default_address: number | null;
  created_at: IsoTime;
}

export interface Charge {
  id: number;
  order_id: number | null;
  transaction_id: number | null;
  business_id: number;
  location_id: number | null;
  payment_method: string | null;
  amount: number;
  status: string | null;
  refunded: number | null;
  livemode: boolean | null;
  processor_transaction_id: string | null;
  processor_merchant_id?: string | null;
  data: JsonRecord | null;
  processing_fee_cents: number | null;
  platform_fee_cents: number | null;
  stripe_fee_cents: number | null;
  total_fee_cents: number | null;
  net_amount_cents: number | null;
  foreign_card_fee_cents: number | null;
  card_country: string | null;
  is_international_card: boolean | null;
  created_at: IsoTime;
}

export type EmbeddedCharge = Pick<Charge, 'id' | 'payment_method' | 'amount' | 'status'> & Partial<Charge>;

export interface Transaction {
  id: number;
  status: string | null;
  total: number | null;
  charged: number | null;
  charges?: EmbeddedCharge[] | null;
}

export interface OrderModifier {
  id?: string | number | null;
  name?: string | null;
  /** Dollars; `price_cents` holds the same amount in cents. */
  price?: number | null;
  price_cents?: number | null;
  quantity?: number | null;
  group_id?: string | number | null;
  items?: OrderModifier[];
}

export interface OrderItem {
  id: number;
  order_id: number;
  item_id: number | null;
  name: string | null;
  quantity: number;
  price: number;
  subTotal: number;
  discount: number;
  salesTax: number;
  total: number;
  modifiers: (OrderModifier | string)[] | null;
  instructions: string | null;
  done: boolean;
  status: string | null;
  item?: {
    id: number;
    name: string | null;
    price: number | null;
    tax?: unknown;
    type?: string | null;
    imgs?: string[] | null;
  } | null;
}

export interface OrderFulfillment {
  id: number;
  order_id: number;
  method: string | null;
  address: CustomerAddressEntry | string | null;
  contact: { name?: string | null; email?: string | null; phone?: string | null } | null;
  instructions: string | null;
  fee: number | null;
  tip: number | null;
  status: string | null;
  settings: { type?: string | null } | null;
  fulfillmentTime: IsoTime | null;
}

export interface Order {
  id: number;
  number: number | null;
  business_id: number;
  location_id: number;
  customer_id: number | null;
  transaction_id: number | null;
  status: string;
  payment_status: string | null;
  payment_method: string | null;
  fulfillment_type: string | null;
  source: string | null;
  closed: boolean;
  is_returned: boolean | null;
  subTotal: number | null;
  salesTax: number | null;
  serviceFee: number | null;
  discount: number | null;
  tip: number | null;
  total: number | null;
  delivery_fee: number | null;
  processing_fee_cents: number | null;
  restaurant_fee_cents: number | null;
  customer_service_fee_cents: number | null;
  platform_fee_cents: number | null;
  processing_fee_payer: string | null;
  service_fee_payer: string | null;
  table_number: number | null;
  instructions: string | null;
  delivery_address: CustomerAddressEntry | string | null;
  scheduled_time: IsoTime | null;
  coupon: unknown;
  driver_id: number | null;
  driver_profile_id: number | null;
  created_at: IsoTime;
  updated_at: IsoTime;
  /** When it was completed, cancelled or refunded. */
  finished_at: IsoTime | null;
  customer?: Partial<Customer> | null;
  /** A list of one record or the record itself, as the backend hands it. */
  orderFulfillment?: OrderFulfillment[] | OrderFulfillment | null;
  transaction?: Transaction | null;
  orderItems?: OrderItem[] | null;
}

/** A row of the locations table; the admin password is never part of it. */
export interface Location {
  id: number;
  business_id: number;
  name: string;
  active?: boolean | null;
  address?: JsonRecord | string | null;
  phone?: string | null;
  email?: string | null;
  latitude?: number | null;
  longitude?: number | null;
  timezone?: string | null;
  time_zone?: string | null;
  language?: string | null;
  tax_rate?: number | null;
  delivery?: JsonRecord | null;
  fulfillment_types?: string[] | null;
  primary_color?: string | null;
  merchant_id?: number | null;
  menu_id?: number | null;
  working_hours_id?: number | null;
  working_hours?: WorkingHours | null;
  settings?: JsonRecord | null;
}

export interface Business {
  id: number;
  name: string | null;
  logo?: string | null;
  stripe_test_mode: boolean | null;
  processing_fee_payer?: string | null;
  service_fee_payer?: string | null;
  pos_customer_service_fee_cents?: number | null;
  pos_processing_fee_fixed_cents?: number | null;
  pos_processing_fee_percent?: number | null;
  online_customer_service_fee_cents?: number | null;
  processing_fee_fixed_cents?: number | null;
  processing_fee_percent?: number | null;
  restaurant_order_fee_cents?: number | null;
  keyed_in_processing_fee_percent?: number | null;
  keyed_in_processing_fee_fixed_cents?: number | null;
  foreign_card_surcharge_percent?: number | null;
  foreign_card_fee_payer?: string | null;
}

export interface Merchant {
  id: number;
  business_id: number;
  name: string | null;
  status: string | null;
  charges_enabled: boolean | null;
  payouts_enabled: boolean | null;
  auto_capture: boolean | null;
  account_type: string | null;
  stripe_account_id: string | null;
  related_accounts: { live_account_id?: string | null; test_account_id?: string | null } | null;
  data: JsonRecord | null;
  descriptor: string | null;
}

export interface TerminalLocation {
  id: number;
  business_id: number;
  location_id: number | null;
  stripe_id: string;
  livemode?: boolean | null;
  created_at: IsoTime;
}

export interface Website {
  id: number;
  stripe_test_mode: boolean | null;
}

export interface DriverProfile {
  id: number;
  employee_id: number | null;
  user_id: string | null;
  assigned_business_id: number | null;
  assigned_location_ids: number[] | null;
  name: string | null;
  full_name?: string | null;
  email: string | null;
  phone: string | null;
  driver_pool_type: string | null;
  status: string | null;
  active: boolean | null;
  vehicle_type: string | null;
  license_plate: string | null;
  compensation_type: string | null;
  rate_per_mile_cents: number | null;
  fixed_delivery_fee_cents: number | null;
  commission_bps: number | null;
  base_hourly_cents: number | null;
  rating: number | null;
  completed_deliveries_count: number | null;
  created_at: IsoTime;
  updated_at: IsoTime;
}

export interface DeliveryAssignment {
  id: number;
  order_id: number;
  driver_id: number | null;
  shift_id: number | null;
  business_id: number;
  location_id: number | null;
  status: string;
  payment_method: string | null;
  is_cash_order: boolean | null;
  order_total_cents: number | null;
  cash_to_collect_cents: number | null;
  cash_collected_cents: number | null;
  proof_of_delivery_note: string | null;
  notes: string | null;
  completion_source?: string | null;
  assigned_at: IsoTime | null;
  picked_up_at: IsoTime | null;
  delivered_at: IsoTime | null;
  updated_at: IsoTime;
  dropoff_address: unknown;
  delivery_address: unknown;
  customer_name: string | null;
  customer_phone: string | null;
  driver?: Partial<DriverProfile> | null;
}

export interface DriverShift {
  id: number;
  driver_id: number;
  business_id: number;
  location_id: number | null;
  status: string;
  started_at: IsoTime;
  ended_at: IsoTime | null;
  settled_at: IsoTime | null;
  updated_at: IsoTime;
  total_deliveries: number | null;
  total_miles: number | null;
  base_hourly_pay_cents: number | null;
  total_mileage_pay_cents: number | null;
  total_fixed_pay_cents: number | null;
  total_commission_pay_cents: number | null;
  total_driver_tips_cents: number | null;
  total_gross_earnings_cents: number | null;
  total_cash_orders_collected_cents: number | null;
  total_cash_held_cents: number | null;
  starting_cash_float_cents: number | null;
  cash_dropped_during_shift_cents: number | null;
  net_settlement_cents: number | null;
  settlement_direction: string | null;
  driver?: DriverProfile | null;
}

export interface AdminRow {
  id: number;
  user_id: string;
  business_id: number | null;
  role: string | null;
  name: string | null;
  email: string | null;
  location_id?: number | null;
}

export interface EmployeeRow {
  id: number;
  user_id: string | null;
  business_id: number;
  location_id: number | null;
  role: string | null;
  data: JsonRecord | null;
  settings: JsonRecord | null;
}

export interface WorkShift {
  id: string;
  user_id: string;
  location_id: number | null;
  clock_in: IsoTime;
  clock_out: IsoTime | null;
  clock_in_lat: number | null;
  clock_in_lng: number | null;
  clock_out_lat: number | null;
  clock_out_lng: number | null;
  total_hours: number | null;
  status: string;
  created_at: IsoTime;
  updated_at: IsoTime;
}

export interface AppRelease {
  id: number;
  app_name: string;
  version: string;
  runtime_version: string | null;
  build_number: number;
  channel: string;
  github_release_tag: string | null;
  apk_download_url: string | null;
  github_release_url: string | null;
  release_notes: string | null;
  created_at: IsoTime;
}
