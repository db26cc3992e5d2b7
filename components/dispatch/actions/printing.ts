/*
 * Prints a driver's shift report and the receipts of selected orders, and tells how it went. For
 * the report, figures are read from the backend, with those on the board as a substitute, and the
 * printed job is put into the board state for a preview. Receipts are taken from the board and
 * sent to the printer in turn, with the failures gathered for one summary. Report and bulk print
 * run through runChange, while a single receipt is printed and told directly.
 */
import type { DriverShift } from '../../../app/data/types';
import { translate } from '../../../app/i18n/translate';
import { sumCardOrdersCents } from '../../../app/shared/driverPay/doorCash';
import { useFleetStore } from '../../../app/store/drivers/fleet';
import { openAfter } from '../../../app/store/openAfter';
import { getCurrentTenantScope } from '../../../app/utils/authStorage';
import { printService } from '../../../services/print/PrintService';
import type { RapportRecord } from '../../../services/print/reports/rapportRecord';
import type { PrintResult } from '../../../services/print/types';
import { buildDriverRapportPayload } from '../../../services/reports/driverPayloads';
import { readShiftStatements, toDriverRapport } from '../../../services/reports/shiftStatements';
import { shieldLastTap } from '../../ui/TapGuard';
import { currentBoard } from '../board/board';
import { setBoardState, useBoardState } from '../board/boardState';
import { runChange, type Tell, tell, type Work } from './change';

/** What is settled in a moment, with all deliveries of the shift: the board has let go of those of the day before. */
const readRapport = async (shift: DriverShift): Promise<RapportRecord> =>
  toDriverRapport(await readShiftStatements([shift]));

/** The shift with its orders on the board: the printer may well be there while the backend is not. */
function rapportOnBoard(shift: DriverShift): RapportRecord {
  const { orders: all, findDriver } = currentBoard();
  const driver = findDriver({ driverProfileId: shift.driver_id });
  // The shift on the assignment decides, and the driver does so just where none is set. For shift
  // 7 of driver 3, an order with shift 6 stays out even if driver 3 has it, and one without a
  // shift counts if driver 3 has it.
  const orders = all.filter((order) =>
    order.assignment?.shift_id
      ? order.assignment.shift_id === shift.id
      : findDriver(order)?.driverProfileId === shift.driver_id,
  );
  // The driver may be unknown to the board: spreading undefined adds nothing, and a missing or
  // empty name gives way to the general word for a driver.
  const known = { ...driver, name: driver?.name || translate('common.roles.driver') };
  // The payload comes first so that the fields below it win. A stored total of 0 deliveries is
  // kept, since ?? steps in for null and undefined alone. Card orders are summed in cents and
  // divided here: 2550 becomes 25.5.
  return {
    ...buildDriverRapportPayload({ shift, driver: known }),
    total_deliveries:
      shift.total_deliveries ?? orders.filter(({ dispatchStatus }) => dispatchStatus === 'delivered').length,
    cardOrdersTotal: sumCardOrdersCents(orders) / 100,
    orders,
  };
}

export async function printDriverRapportFlow(shift: DriverShift | undefined): Promise<void> {
  if (!shift) {
    // No shift can mean two things: the shifts were read and there is none, or they are not
    // loaded, which is told as an error.
    if (useFleetStore.getState().shiftsState === 'read') {
      tell('info', 'dispatch.toasts.noDriverShiftTitle', translate('dispatch.toasts.noDriverShiftMsg'));
    } else {
      tell('error', 'dispatch.toasts.rapportPrintErrorTitle', translate('fleet.shiftsNotLoaded'));
    }
    return;
  }
  const { activeRestaurant } = getCurrentTenantScope();
  const print = async () => {
    // This catch covers the reading alone. An error from the printer goes on to runChange and does
    // not lead to a second print.
    const rapport = await readRapport(shift).catch(() => rapportOnBoard(shift));
    return printService.printDriverRapport(rapport, activeRestaurant);
  };
  const work: Work = async (isHere, tellOutcome) => {
    // Printing starts once, here. The preview and the message below wait for the same promise.
    const printed = print();
    const open = ({ job }: PrintResult) => job && setBoardState({ printedRapport: { job, shift } });
    await openAfter(printed, open, { goesOn: true });
    // Whoever needs no preview still wants to know whether it is on paper.
    const { success, error, job } = await printed;
    if (!isHere()) return;
    if (success) {
      const text = translate('dispatch.toasts.rapportPrintedMsg', {
        bytes: job?.byteCount ?? 0,
        target: job?.target ?? translate('dispatch.toasts.networkPrinterFallback'),
      });
      tellOutcome('success', 'dispatch.toasts.rapportPrintedTitle', text);
    } else {
      const text = error || translate('dispatch.toasts.printerUnavailableMsg');
      tellOutcome('error', 'dispatch.toasts.printerUnavailableTitle', text);
    }
  };
  await runChange('printRapport', shift.id, work, [
    'dispatch.toasts.rapportPrintErrorTitle',
    'dispatch.toasts.rapportPrintErrorMsg',
  ]);
}

/** Prints receipts one after the other, and leaves the cash drawer shut. */
async function printReceipts(orderIds: readonly number[]) {
  const { activeRestaurant } = getCurrentTenantScope();
  const { ordersById } = currentBoard();
  const failures: string[] = [];
  // Orders that have left the board drop out and count neither as printed nor as failed. With
  // three ids, one gone and one refused, the result is 1 printed and 1 failure.
  const orders = orderIds.flatMap((id) => ordersById.get(id) ?? []);
  for (const order of orders) {
    const options = { kickDrawer: false };
    const { success, error } = await printService.printOrderMarkup(order, activeRestaurant, options);
    const { orderCode: code } = order;
    if (!success) failures.push(error || translate('dispatch.toasts.orderFailedToPrint', { code }));
  }
  return { printed: orders.length - failures.length, failures };
}

/**
 * A single receipt uses the plain tell, as it has no running change whose teller could be handed
 * in.
 */
function tellFailure(error: string | undefined, tellIt: Tell = tell): void {
  const text = error || translate('dispatch.toasts.checkPrinterSettings');
  tellIt('error', 'dispatch.toasts.printFailedTitle', text);
}

export async function bulkPrintOrdersFlow(): Promise<void> {
  const orderIds = useBoardState.getState().selectedOrders.map(({ id }) => id);
  if (orderIds.length === 0) return;
  // A slip is often printed before the second tap of a double one.
  shieldLastTap();
  const work: Work = (_isHere, tellOutcome) => printAndTell(orderIds, tellOutcome);
  // The joined ids are the key, such as 12,15: the same selection is not printed twice at once,
  // but a different one may start meanwhile.
  await runChange('printReceipts', orderIds.join(), work, [
    'dispatch.toasts.printFailedTitle',
    'dispatch.toasts.checkPrinterSettings',
  ]);
}

async function printAndTell(orderIds: readonly number[], tellOutcome: Tell): Promise<void> {
  const { printed: count, failures } = await printReceipts(orderIds);
  const [error] = failures;
  // Checked first, because a count of 0 can come with no failure at all, when none of the orders
  // is on the board any more.
  if (count === 0) {
    tellFailure(error, tellOutcome);
  } else if (error === undefined) {
    const text = translate('dispatch.toasts.bulkPrintedMsg', { count });
    tellOutcome('success', 'dispatch.toasts.printSentTitle', text);
  } else {
    const text = translate('dispatch.toasts.partialPrintMsg', { count, failed: failures.length, error });
    tellOutcome('info', 'dispatch.toasts.partialPrintTitle', text);
  }
}

export async function printSingleOrderFlow(orderId: number): Promise<void> {
  const code = currentBoard().ordersById.get(orderId)?.orderCode;
  if (!code) return;
  const { printed, failures } = await printReceipts([orderId]);
  const text = translate('dispatch.toasts.orderSentToPrinter', { code });
  if (printed > 0) tell('success', 'dispatch.toasts.printSentTitle', text);
  else tellFailure(failures[0]);
}
