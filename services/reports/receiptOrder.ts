/*
 * Brings orders that name the same thing in several ways into one flat record for receipts, and
 * fills gaps from the delivery's assignment. For each field the sources are tried in a fixed order
 * and the first usable one is taken. Lines pass through receiptLine, which in turn flattens their
 * options. Amounts are whole cents, and the record carries a flag that says so.
 */
import { translate } from '../../app/i18n/translate';
import { at, firstText, isRecord, listAt } from '../../app/shared/fields';
import { formatOrderCode } from '../../app/shared/formatters';
import { readNumber, readWhole } from '../../app/shared/numbers';
import { formatRestaurantAddress } from '../print/restaurantHeader';
import type { ReceiptOrderRecord } from '../receiptOrder';
import { readReceiptLines, resolveReceiptFulfillmentRecord } from '../receiptRules';

export interface ReceiptModifier {
  name: string;
  /** Cents. */
  price: number;
  /** Only when there are several. */
  quantity?: number;
}

/**
 * Spreading false adds no key, so a quantity of one leaves the field out altogether instead of
 * setting it to undefined.
 */
const named = (name: string, price: number, quantity: number): ReceiptModifier => ({
  name,
  price,
  ...(quantity > 1 && { quantity }),
});

/** The chosen options of a line, without the groups that they were chosen in. */
export function flattenReceiptModifiers(modifiers: unknown): ReceiptModifier[] {
  // The options are wrapped in a made-up line so that the common receipt reader can take them
  // apart, whatever shape they come in.
  return readReceiptLines({ items: [{ modifiers }] })
    .flatMap((line) => line.options)
    .flatMap(({ members, name, priceCents, quantity }) => {
      // A group gives way to its members, and its own name and price go no further. An option
      // without members needs a name to be kept.
      if (!members) return name ? [named(name, priceCents, quantity)] : [];
      // A nameless member stays under a general word, so that its price still shows: { price: 50 }
      // becomes "Modifier" at 50.
      return members.map((member) =>
        named(member.name || translate('common.modifier'), member.priceCents, member.quantity),
      );
    });
}

/** An address as one line, without an apartment. */
export const formatDeliveryAddressValue = (address: unknown): string =>
  formatRestaurantAddress(address).trim();

const CHARGED = ['succeeded', 'captured', 'requires_capture'];

/**
 * Prefers the first charge that went through and has no refund. If none qualifies, the very first
 * charge names the method, even a failed one.
 */
function methodOfCharges(order: ReceiptOrderRecord): string {
  const charges = listAt(order.transaction, 'charges');
  const standing = charges.find(
    (charge) => !at(charge, 'refunded') && CHARGED.includes(firstText(at(charge, 'status'))),
  );
  return firstText(at(standing ?? charges[0], 'payment_method'));
}

function receiptLine(line: Record<string, unknown>) {
  // Zero or a missing quantity counts as 1, so a price of 250 still gives a total of 250.
  const quantity = readNumber(line.quantity) || 1;
  // Only null or undefined moves on to the item's price; a line priced at 0 stays free.
  const price = readWhole(line.price ?? at(line.item, 'price'));
  return {
    id: line.id,
    name: firstText(line.name, at(line.item, 'name')) || translate('reports.exportDoc.menuItemFallback'),
    quantity,
    price,
    total: readWhole(line.total ?? line.subTotal ?? price * quantity),
    notes: firstText(line.instructions, line.special_instructions, line.notes),
    modifiers: flattenReceiptModifiers(line.modifiers ?? line.selectedModifiers),
  };
}

/** An order, and the delivery that brought it, in cents and under the names that receipts read. */
export function normalizeOrderForReceipt(
  order: ReceiptOrderRecord | null | undefined,
  assignment: Record<string, unknown> | null = null,
) {
  // Without an order there is no receipt, even if an assignment is given.
  if (!order) return null;
  const fulfillment = resolveReceiptFulfillmentRecord(order);
  const contact = at(fulfillment, 'contact');
  const orderNumber = order.number ?? order.orderNumber ?? order.id;
  // Used twice below with opposite rank: the delivery instructions prefer the fulfillment's text,
  // the notes prefer this one, and each takes the other when its own is empty.
  const instructions = firstText(order.instructions, order.notes);
  // The first real array wins, even an empty one, so an empty orderItems hides a filled items.
  const lines = [order.orderItems, order.items].find((list): list is unknown[] => Array.isArray(list)) ?? [];
  // In order of preference. An entry that formats to nothing is passed over, so a blank address on
  // the order does not hide the one on the assignment.
  const addresses = [
    fulfillment?.address,
    order.delivery_address,
    assignment?.dropoff_address,
    assignment?.delivery_address,
  ];
  // The assignment outranks the order for the payment method but only fills in for the status, the
  // customer and the total. Amounts are chosen with ??, so an order total of 0 stands and is not
  // replaced by the assignment's.
  return {
    id: order.id,
    orderNumber,
    orderCode: formatOrderCode(orderNumber ?? order.id),
    createdAt: order.created_at || order.createdAt || undefined,
    status: firstText(order.status, assignment?.status),
    paymentStatus: firstText(order.payment_status, order.paymentStatus),
    fulfillment_type: firstText(order.fulfillment_type, fulfillment?.method) || 'delivery',
    table_number: order.table_number ?? readTable(fulfillment?.tableNumber),
    paymentMethod:
      firstText(assignment?.payment_method, order.payment_method, order.paymentMethod) ||
      methodOfCharges(order) ||
      'CARD',
    customerName:
      firstText(
        at(order.customer, 'name'),
        at(contact, 'name'),
        order.customerName,
        assignment?.customer_name,
      ) || translate('common.customer'),
    customerPhone: firstText(
      at(order.customer, 'phone'),
      at(contact, 'phone'),
      order.customerPhone,
      assignment?.customer_phone,
    ),
    deliveryAddress: addresses.map(formatDeliveryAddressValue).find(Boolean) ?? '',
    deliveryInstructions: firstText(fulfillment?.instructions) || instructions,
    notes: instructions || firstText(fulfillment?.instructions),
    driverName: firstText(at(assignment?.driver, 'name'), order.driverName),
    driverPhone: firstText(at(assignment?.driver, 'phone')),
    deliveryStatus: firstText(assignment?.status, fulfillment?.status),
    deliveredAt: firstText(assignment?.delivered_at) || null,
    assignment,
    _amountsInCents: true,
    items: lines.filter(isRecord).map(receiptLine),
    subtotal: readWhole(order.subTotal ?? order.subtotal),
    tax: readWhole(order.salesTax ?? order.tax),
    serviceFee: readWhole(order.serviceFee ?? order.service_fee),
    deliveryFee: readWhole(fulfillment?.fee),
    discount: readWhole(order.discount),
    tip: readWhole(order.tip ?? fulfillment?.tip),
    totalAmount: readWhole(order.total ?? order.totalAmount ?? assignment?.order_total_cents),
  };
}

/**
 * Anything but a number or a string, such as an object, becomes null and cannot reach the receipt
 * as a table number.
 */
const readTable = (table: unknown) => (typeof table === 'number' || typeof table === 'string' ? table : null);

/** @public For other programs; nothing here uses it. */
export type ReceiptOrder = NonNullable<ReturnType<typeof normalizeOrderForReceipt>>;
