import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { sentenceOf } from '../../app/services/failure';
import { useFleetStore } from '../../app/store/drivers/fleet';
import { reloadFleet } from '../../app/store/drivers/follower';
import { useOrderStore } from '../../app/store/useOrderStore';
import { Button } from '../ui/Button';
import { IconButton } from '../ui/IconButton';
import { Notice } from '../ui/Notice';

function retry(): void {
  void useOrderStore.getState().refreshOrders();
  void reloadFleet();
}

/**
 * Says that the board may be old. Once closed it stays away until something else fails. It comes and goes by itself, so it
 * covers the figures: an order that moved would be missed by a finger on its way.
 */
export function ErrorBanner({ children: figures }: { children: ReactNode }) {
  const { t } = useI18n();
  const bookError = useOrderStore((book) => book.error);
  const isLoading = useOrderStore((book) => book.isLoading);
  const fleetError = useFleetStore((fleet) => fleet.error);
  const [dismissed, setDismissed] = useState<string | null>(null);
  const error = bookError ?? fleetError;
  const reason = error && sentenceOf(error, t);
  // The next outage reads the same. While the orders are read anew, their error is gone without any success.
  if (dismissed && !error && !isLoading) setDismissed(null);
  const isShown = reason !== null && reason !== dismissed;
  return (
    <View style={styles.place}>
      <View aria-hidden={isShown} style={isShown && styles.covered}>
        {figures}
      </View>
      {isShown ? (
        <Notice tone="error" text={reason} maxLines={2} style={styles.notice}>
          <Button label={t('common.retry')} look="outline" size="small" busy={isLoading} onPress={retry} />
          <IconButton icon="close" label={t('common.close')} onPress={() => setDismissed(reason)} />
        </Notice>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { flex: 1 },
  covered: { opacity: 0 },
  notice: { ...StyleSheet.absoluteFill, paddingVertical: 0 },
});
