import { useI18n } from '../../app/i18n/I18nContext';
import { Button } from '../ui/Button';
import { useDeskState } from './desk/state';

interface PreviewAndPrintProps {
  previewLabel?: string;
  printLabel?: string;
  /** Printing is what the section is opened for. */
  isMain?: boolean;
  /** There is nothing to print. */
  disabled?: boolean;
  isPreparing?: boolean;
  onPreview: () => void;
  onPrint: () => void;
}

/** Shows what would be printed, or prints it. The reports print one thing at a time. */
export function PreviewAndPrint(props: PreviewAndPrintProps) {
  const { previewLabel, printLabel, isMain, disabled, isPreparing, onPreview, onPrint } = props;
  const { t } = useI18n();
  const isPrinting = useDeskState((state) => state.isPrinting);
  return (
    <>
      <Button
        size="small"
        look="outline"
        icon="eye-outline"
        label={previewLabel ?? t('reports.drivers.preview')}
        busy={isPreparing}
        disabled={disabled}
        onPress={onPreview}
      />
      <Button
        size="small"
        look={isMain ? 'primary' : 'outline'}
        icon="print-outline"
        label={printLabel ?? t('common.print')}
        disabled={isPrinting || disabled}
        onPress={onPrint}
      />
    </>
  );
}
