import { Modal, StyleSheet } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { giveUpAwaited, useAwaited } from '../../app/store/openAfter';
import { BusyCover } from './BusyCover';
import { TapGuard } from './TapGuard';
import { SEEN_AFTER_MS, useIsAfter } from './useIsAfter';

/** On Android each dialog is a window of its own, and too slow to open for what the tablet knows itself. */
const THERE_AFTER_MS = 50;

/** Takes all taps while staff wait for something to open, also those on open dialogs. Stands once, at the root. */
export function AwaitedCover() {
  const isWaiting = useAwaited(({ giveUp }) => giveUp !== null);
  return isWaiting ? <Cover /> : null;
}

function Cover() {
  const { t } = useI18n();
  const goesOn = useAwaited((awaited) => awaited.goesOn);
  const isThere = useIsAfter(THERE_AFTER_MS);
  const isSeen = useIsAfter(SEEN_AFTER_MS);
  if (!isThere) return null;
  return (
    <>
      <Modal visible transparent statusBarTranslucent animationType="none" onRequestClose={giveUpAwaited}>
        {/* Android would leave out a view that shows nothing. */}
        <TapGuard collapsable={false} style={styles.whole} />
      </Modal>
      <BusyCover visible={isSeen} text={t('common.loading')} onCancel={giveUpAwaited} goesOn={goesOn} />
    </>
  );
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
