import { useState } from 'react';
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

/** Says that the board may be old. Once closed it stays away until something else fails. */
export function ErrorBanner() {
  const { t } = useI18n();
  const bookError = useOrderStore((book) => book.error);
  const fleetError = useFleetStore((fleet) => fleet.error);
  const [dismissed, setDismissed] = useState<string | null>(null);
  const error = bookError ?? fleetError;
  if (error === null) return null;
  const reason = sentenceOf(error, t);
  if (reason === dismissed) return null;
  return (
    <Notice tone="error" text={reason}>
      <Button label={t('common.retry')} look="outline" size="small" onPress={retry} />
      <IconButton icon="close" label={t('common.close')} onPress={() => setDismissed(reason)} />
    </Notice>
  );
}
