import { StyleSheet, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { Colors } from '../../theme';
import { TourTarget } from '../../tour/TourTarget';
import { Button } from '../../ui/Button';
import { openCloseShiftFlow } from '../closeShift/closeShiftActions';
import { currentRecords, useDeskState } from '../desk/state';
import { PreviewAndPrint } from '../PreviewAndPrint';
import { Toolbar } from '../Toolbar';
import { exportSalesXlsFlow, previewSales80mm, printSales80mmFlow, printSalesPdfFlow } from './salesActions';

/** Nothing of it works on figures that are old or of another period than the chosen one. */
export function SalesToolbar({ period }: { period: string }) {
  const { t } = useI18n();
  const isBlocked = useDeskState((state) => currentRecords('sales', state) === null);
  const isExporting = useDeskState((state) => state.isExporting);
  const isClosing = useDeskState((state) => state.isClosingShift);
  return (
    <TourTarget id="reports-sales-toolbar">
      <Toolbar title={t('reports.sales.heading')} subtitle={period}>
        <PreviewAndPrint
          previewLabel={t('reports.sales.preview80mm')}
          printLabel={t('reports.sales.print80mm')}
          isMain
          disabled={isBlocked}
          onPreview={previewSales80mm}
          onPrint={printSales80mmFlow}
        />
        <Button
          size="small"
          look="outline"
          icon="document-text-outline"
          label={t('reports.sales.pdf')}
          disabled={isExporting || isBlocked}
          onPress={printSalesPdfFlow}
        />
        <Button
          size="small"
          look="outline"
          icon="download-outline"
          label={t('reports.sales.excel')}
          disabled={isExporting || isBlocked}
          onPress={exportSalesXlsFlow}
        />
        <View style={styles.divider} />
        <TourTarget id="reports-close-shift-btn">
          <Button
            size="small"
            look="outline"
            icon="lock-closed-outline"
            label={t('reports.sales.closeShift')}
            disabled={isClosing || isBlocked}
            onPress={openCloseShiftFlow}
          />
        </TourTarget>
      </Toolbar>
    </TourTarget>
  );
}

const styles = StyleSheet.create({
  divider: { width: 1, height: 28, backgroundColor: Colors.borderDark },
});
