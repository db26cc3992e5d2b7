import { useEffect, useRef, useState } from 'react';
import { useI18n } from '../../../app/i18n/I18nContext';
import { tellFailure } from '../../../app/services/failure';
import { openAfter } from '../../../app/store/openAfter';
import { showToast } from '../../../app/store/toasts';
import { canShareFiles, printPdf, renderPdf, shareFile } from '../../../platform/documents';
import { printService } from '../../../services/print/PrintService';
import type { RestaurantRecord } from '../../../services/print/restaurantHeader';
import type { ReceiptOrderRecord } from '../../../services/receiptOrder';
import type { ReceiptContent } from './receiptContent';
import { buildReceiptHtml } from './receiptHtml';

interface ReceiptActionsInput {
  order: ReceiptOrderRecord;
  restaurant: RestaurantRecord | null | undefined;
  content: ReceiptContent;
  onClose: (() => void) | undefined;
}

export function useReceiptActions({ order, restaurant, content, onClose }: ReceiptActionsInput) {
  const { t, language } = useI18n();
  const [isPrinting, setIsPrinting] = useState(false);
  // State changes with the next drawing, which is too late for the second of two quick taps.
  const isPrintRunning = useRef(false);
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  // A print that ends after its dialog was closed must not close the one opened since.
  const close = () => {
    if (isOpen.current) onClose?.();
  };

  const printOnPaper = async () => {
    const { success, error } = await printService.printOrderMarkup(order, restaurant ?? {}, {
      // A reprint takes no money, so the drawer stays shut.
      kickDrawer: false,
    });
    if (!success) {
      showToast(
        'error',
        t('orders.receipt.printFailedTitle'),
        error || t('dispatch.toasts.checkPrinterSettings'),
      );
      return;
    }
    close();
    showToast(
      'success',
      t('dispatch.toasts.printSentTitle'),
      t('dispatch.toasts.orderSentToPrinter', { code: content.orderCode }),
    );
  };

  const printThroughSystem = async () => {
    const html = buildReceiptHtml(content, { t, language });
    close();
    await openAfter(renderPdf(html), printPdf);
  };

  const print = async () => {
    if (isPrintRunning.current) return;
    isPrintRunning.current = true;
    setIsPrinting(true);
    try {
      const { ip } = await printService.loadSettings();
      await (ip.trim() ? printOnPaper() : printThroughSystem());
    } catch (error) {
      console.error('[ReceiptPreviewModal] Print failed:', error);
      tellFailure(t('orders.receipt.printFailedTitle'), error, 'orders.receipt.printFailedMessage');
    }
    isPrintRunning.current = false;
    setIsPrinting(false);
  };

  const share = async () => {
    try {
      await openAfter(renderPdf(buildReceiptHtml(content, { t, language })), async (file) => {
        if (await canShareFiles()) await shareFile(file);
        else showToast('error', t('common.error'), t('orders.receipt.sharingUnavailable'));
      });
    } catch (error) {
      console.error('[ReceiptPreviewModal] Share failed:', error);
      showToast('error', t('common.error'), t('orders.receipt.shareFailed'));
    }
  };

  return { isPrinting, print, share };
}
