import { formatOrderCode } from '../../app/shared/formatters';
import type { ReceiptOrderRecord } from '../receiptRules';
import { JobPrinter, type LocationPrinter } from './jobPrinter';
import { lineWidthOf, type PrintMarkup } from './markup';
import {
  buildKitchenTicketMarkup,
  buildOrderReceiptMarkup,
  buildTestOrder,
  type RestaurantRecord,
} from './receiptMarkup';
import { slipText } from './slipLines';
import type { PrintResult } from './types';

interface PrintDocument {
  markup: PrintMarkup;
  title: string;
  kickDrawer?: boolean;
}

interface ReceiptOptions {
  /** Decides about the cash drawer. Without it, the drawer opens for cash if the location wants that. */
  kickDrawer?: boolean;
}

/** Prints what concerns one order. None of these rejects: the result says what went wrong. */
export class ReceiptPrinter extends JobPrinter {
  printOrderMarkup(
    order: ReceiptOrderRecord,
    restaurant?: RestaurantRecord | null,
    options?: ReceiptOptions | null,
  ): Promise<PrintResult> {
    return this.printDocument((lineWidth, { autoOpenCashDrawer }) => {
      const { markup, orderCode, rawPaymentMethod } = buildOrderReceiptMarkup(order, restaurant, {
        lineWidth,
      });
      return {
        markup,
        title: slipText('customerReceiptTitle', { code: orderCode }),
        kickDrawer: options?.kickDrawer ?? (autoOpenCashDrawer && rawPaymentMethod.includes('cash')),
      };
    });
  }

  printReceipt(order: ReceiptOrderRecord, restaurant?: RestaurantRecord | null): Promise<PrintResult> {
    return this.printOrderMarkup(order, restaurant);
  }

  printKitchenTicket(order: ReceiptOrderRecord, restaurant?: RestaurantRecord | null): Promise<PrintResult> {
    return this.printDocument((lineWidth) => ({
      markup: buildKitchenTicketMarkup(order, restaurant, lineWidth),
      title: slipText('kitchenTicketTitle', { code: formatOrderCode(order) }),
    }));
  }

  testPrint(restaurant?: RestaurantRecord | null): Promise<PrintResult> {
    return this.printOrderMarkup(buildTestOrder(), restaurant);
  }

  /** Lays a document out for the printer of this moment and prints it there. */
  protected async printDocument(
    layOut: (lineWidth: number, printer: LocationPrinter) => PrintDocument,
  ): Promise<PrintResult> {
    try {
      const printer = await this.currentPrinter();
      const { markup, title, kickDrawer = false } = layOut(lineWidthOf(printer.paperWidth), printer);
      return await this.printMarkup(markup, title, kickDrawer, printer);
    } catch (error) {
      const message = error instanceof Error ? error.message : String(error);
      return { success: false, sentPhysical: false, error: message };
    }
  }
}
