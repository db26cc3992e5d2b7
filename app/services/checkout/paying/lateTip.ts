import { fetchSettledDelivery } from '../../../data/drivers/shifts';
import { translate } from '../../../i18n/translate';
import { at, listAt } from '../../../shared/fields';
import { formatCents, formatOrderCode } from '../../../shared/formatters';
import { readCents } from '../../../shared/numbers';
import { keepAsking } from '../../../utils/keepAsking';
import { alertStaff } from '../../payments/notices';
import { isUnanswered } from '../../supabase/errors';

async function tell(orderId: number, cents: number): Promise<void> {
  const delivery = await fetchSettledDelivery(orderId);
  if (!delivery) return;
  const { order, shift } = delivery;
  // The answer may have got lost at first, and the shift been settled with the tip in it.
  if (Date.parse(shift.settled_at ?? '') > Date.parse(order.updated_at)) return;
  const text = translate('fleet.tipByHand', {
    driver: delivery.driver?.name || translate('common.roles.driver'),
    amount: formatCents(cents),
    code: formatOrderCode(order),
  });
  alertStaff(translate('fleet.tipByHandTitle'), text);
}

/**
 * A settled shift stays as it was paid out. So a tip that was added when the order's card was captured (`answer`) reaches
 * its driver only if staff hand it over.
 */
export async function tellLateTip(orderId: number, answer: unknown): Promise<void> {
  const tips = listAt(answer, 'charges').map((charge) => readCents(at(charge, 'capture_tip_cents')));
  const cents = tips.reduce((sum, tip) => sum + tip, 0);
  if (cents === 0) return;
  await keepAsking(() =>
    tell(orderId, cents).then(
      () => true,
      (error: unknown) => !isUnanswered(error),
    ),
  );
}
