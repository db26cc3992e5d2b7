import { toCents } from '../../app/shared/formatters';
import { type NumberLike, readCents, readNumber, readQuantity } from '../../app/shared/numbers';
import { lineTotalCents } from '../../app/shared/totals';
import type { ReaderDisplayCart } from '../../platform/readerRecords';

interface Named {
  name?: string | null;
}

interface ChosenOption {
  price_cents?: NumberLike;
  price?: NumberLike;
  quantity?: NumberLike;
}

type Options = readonly (ChosenOption | string | number | null)[] | null;

/** A line of the cart, in dollars, or of an order, in cents. */
export interface ReaderCartLine extends Named {
  displayName?: string | null;
  product?: (Named & { price?: NumberLike }) | null;
  productName?: string | null;
  item?: Named | null;
  quantity?: NumberLike;
  itemTotal?: NumberLike;
  total?: NumberLike;
  price?: NumberLike;
  basePrice?: NumberLike;
  item_id?: NumberLike;
  productId?: NumberLike;
  toppings?: Options;
  modifiers?: Options;
  _amountsInCents?: boolean | null;
}

/** What the hosts of the payment dialog know of the order that is paid. */
export interface ReaderCart<Line extends ReaderCartLine = ReaderCartLine> {
  items?: readonly Line[] | null;
  /** In dollars. */
  getLineTotal?: ((line: Line) => number) | null;
  getToppingById?: ((id: string) => { price?: NumberLike } | null | undefined) | null;
  taxCents?: NumberLike;
  deliveryFeeCents?: NumberLike;
  serviceFeeCents?: NumberLike;
  processingFeeCents?: NumberLike;
  /** Shown as the total, whatever the lines add up to. */
  totalCents?: NumberLike;
  currency?: string | null;
}

const NAME_LENGTH = 60;

/** What the customer sees on the reader's screen while the payment is prepared. */
export function buildReaderDisplayCart<Line extends ReaderCartLine>(
  cart: ReaderCart<Line> = {},
): ReaderDisplayCart {
  const items: readonly Line[] = Array.isArray(cart.items) ? cart.items : [];
  const lineItems = items
    .filter(({ quantity }) => Number.isFinite(readNumber(quantity ?? 1)))
    .map((line) => ({
      displayName: nameOf(line),
      quantity: readQuantity(line.quantity),
      amount: amountOf(line, cart),
    }))
    .concat(feeLines(cart));

  const tax = readCents(cart.taxCents);
  const sum = lineItems.reduce((cents, { amount }) => cents + amount, tax);
  const total = isNumeric(cart.totalCents) ? readCents(cart.totalCents) : sum;
  if (!lineItems.length && total > 0) lineItems.push(feeLine('Order Payment', Math.max(0, total - tax)));
  return { currency: (cart.currency || 'usd').toLowerCase(), tax, total, lineItems };
}

const feeLine = (displayName: string, amount: number) => ({ displayName, quantity: 1, amount });

type Fees = Pick<ReaderCart, 'deliveryFeeCents' | 'serviceFeeCents' | 'processingFeeCents'>;

function feeLines({ deliveryFeeCents, serviceFeeCents, processingFeeCents }: Fees) {
  const service = readCents(serviceFeeCents);
  const processing = readCents(processingFeeCents);
  const name = service && processing ? 'Service & Card Fee' : service ? 'Service Fee' : 'Card Processing Fee';
  return [feeLine('Delivery Fee', readCents(deliveryFeeCents)), feeLine(name, service + processing)].filter(
    ({ amount }) => amount > 0,
  );
}

function nameOf({ displayName, product, name, productName, item }: ReaderCartLine): string {
  const text = displayName || product?.name || name || productName || item?.name || '';
  return text.trim().slice(0, NAME_LENGTH) || 'Item';
}

const isNumeric = (value: NumberLike) => value != null && value !== '' && Number.isFinite(readNumber(value));

/** Of the whole line, not of one unit. */
function amountOf<Line extends ReaderCartLine>(
  line: Line,
  { getLineTotal, getToppingById }: ReaderCart<Line>,
): number {
  const lineTotal = getLineTotal?.(line) ?? -1;
  if (lineTotal >= 0 && Number.isFinite(lineTotal)) return toCents(lineTotal);

  const { itemTotal, total, price, quantity, _amountsInCents: isInCents } = line;
  if (isNumeric(itemTotal)) return isInCents ? readCents(itemTotal) : readCents(toCents(itemTotal));
  // Lines of an order that was placed hold cents. They name their dish, or null when it has left the menu since.
  const isOrdered = line.item_id !== undefined || line.productId !== undefined;
  // Their total includes the tax, which the customer sees on its own.
  if (isOrdered && isNumeric(price)) return readCents(price) * readQuantity(quantity);
  if (isNumeric(total)) return isInCents || isOrdered ? readCents(total) : readCents(toCents(total));

  const { product, basePrice } = line;
  return lineTotalCents({
    price_cents: isInCents && price != null ? price : toCents(product?.price ?? price ?? basePrice ?? 0),
    quantity,
    modifiers: (line.toppings ?? line.modifiers ?? []).map((option) =>
      typeof option === 'object' && option
        ? { price_cents: option.price_cents ?? toCents(option.price ?? 0), quantity: option.quantity }
        : { price_cents: toCents(getToppingById?.(String(option))?.price ?? 0) },
    ),
  });
}
