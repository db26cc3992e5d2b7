export interface OrderTotals {
  subTotalCents: number;
  discountCents: number;
  taxableCents: number;
  salesTaxCents: number;
  deliveryFeeCents: number;
  serviceFeeCents: number;
  processingFeeCents: number;
  tipCents: number;
  totalCents: number;
}
