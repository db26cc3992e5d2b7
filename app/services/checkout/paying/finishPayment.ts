import { printService } from '../../../../services/print/PrintService';
import type { PrintResult } from '../../../../services/print/types';
import { isPaidInCash } from '../../../../services/receiptPayment';
import { savedService } from '../../../../services/SavedService';
import type { Location } from '../../../data/types';
import { translate } from '../../../i18n/translate';
import { formatCents, formatOrderCode } from '../../../shared/formatters';
import { showToast } from '../../../store/toasts';
import { useOrderStore } from '../../../store/useOrderStore';
import { transformOrder } from '../../orders/transformOrder';
import type { OrderRecord } from '../../orders/types';
import { afterwards } from '../endings';
import { showCartAlert, tellQueued } from '../notices';
import { forgetCashSale } from './cashSale';
import type { ChangeDueSummary } from './entries';
import type { Sale } from './tenders';

/** Hides the payment dialog. It stays, with its tenders, when the payment could not be recorded. */
export type OnPaid = (changeDue: ChangeDueSummary | null) => void;

/** What follows once an order and its payment stand in the backend, or in the outbox. */
export function finishPayment(
  order: OrderRecord,
  { totalCents, cashTender }: Sale,
  location: Location | null,
  onPaid: OnPaid,
): void {
  const orderCode = formatOrderCode(order);
  afterwards(
    () => void forgetCashSale(),
    () => onPaid(cashTender.changeCents > 0 ? { orderCode, totalCents, ...cashTender } : null),
    () => (order.id ? tellPaid(orderCode, totalCents) : tellQueued('pos.cart.cashSavedOfflineMessage')),
    () => order.id && showInLists(order),
    // Nobody is kept waiting for it.
    () => setTimeout(() => void printOrOpenDrawer(order, cashTender, location).catch(() => {}), 0),
  );
}

function tellPaid(code: string, totalCents: number): void {
  const text = translate('pos.cart.paymentSuccessSummary', { code, total: formatCents(totalCents) });
  showCartAlert(translate('pos.cart.paymentSuccessTitle'), text, 'success');
}

function showInLists(order: OrderRecord): void {
  void savedService.removeOrderLocally(order.id).catch(() => {});
  useOrderStore.getState().upsertOrder(order);
}

/** Where the location wants that. A receipt opens the drawer itself; without one, its pulse goes out alone. */
async function printOrOpenDrawer(
  order: OrderRecord,
  cashTender: Sale['cashTender'],
  location: Location | null,
) {
  const { autoPrint, autoOpenCashDrawer, ip } = await printService.loadSettings();
  // Taken without a network, it has no number yet.
  const number = order.id ? {} : { id: null, orderNumber: null };
  const receipt = { ...transformOrder(order), ...number, cashTender };
  if (autoPrint) {
    tellFailure(await printService.printOrderMarkup(receipt, location), {
      title: translate('pos.cart.receiptPrintUnavailableTitle'),
      text: translate('pos.cart.receiptPrintUnavailableMessage'),
    });
  } else if (autoOpenCashDrawer && ip && isPaidInCash(receipt)) {
    tellFailure(await printService.openCashDrawer(), {
      title: translate('settings.printer.drawerUnavailableTitle'),
      text: translate('settings.printer.drawerUnreachableMsg'),
    });
  }
}

function tellFailure({ success, error }: PrintResult, notice: { title: string; text: string }): void {
  if (!success) showToast('info', notice.title, error || notice.text, 3500);
}
