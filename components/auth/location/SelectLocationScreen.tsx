import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { useSession } from '../../../app/providers/SessionProvider';
import { useCartStore } from '../../../app/store/cart/store';
import { ConfirmModal } from '../../ConfirmModal';
import { ResponsivePageLayout } from '../../ResponsivePageLayout';
import { Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { EmptyState } from '../../ui/EmptyState';
import { Loading } from '../../ui/Loading';
import { PageHeading } from '../PageHeading';
import { askAndSignOut, emptyCart } from '../signOut';
import { SplitPage } from '../SplitPage';
import { addressLine } from './addressLine';
import { LocationCard } from './LocationCard';
import { useLocationChoice } from './useLocationChoice';

export default function SelectLocationScreen() {
  const { isReady } = useSession();
  const [attempt, setAttempt] = useState(0);
  return (
    <SplitPage>
      {isReady ? (
        <LocationChoice key={attempt} onRetry={() => setAttempt(attempt + 1)} />
      ) : (
        <LoadingLocations />
      )}
    </SplitPage>
  );
}

function LocationChoice({ onRetry }: { onRetry: () => void }) {
  const choice = useLocationChoice();
  const { answer } = choice;
  if (answer?.kind === 'locations') return <LocationList {...choice} locations={answer.locations} />;
  if (answer?.kind === 'problem') return <Problem {...answer} onRetry={onRetry} />;
  return <LoadingLocations />;
}

function LoadingLocations() {
  const { t } = useI18n();
  return <Loading text={t('auth.selectLocation.loadingLocations')} />;
}

/** The alert before it has named the reason; this is what can be done about it. */
function Problem({ title, message, onRetry }: { title: string; message: string; onRetry: () => void }) {
  const { t } = useI18n();
  const { signOut } = useSession();
  return (
    <EmptyState icon="business-outline" title={title} text={message}>
      <Button label={t('common.retry')} icon="refresh" onPress={onRetry} />
      <Button
        look="outline"
        label={t('auth.enterBusiness.signOut')}
        onPress={() => void askAndSignOut(signOut)}
      />
    </EmptyState>
  );
}

type LocationListProps = ReturnType<typeof useLocationChoice> & {
  locations: Parameters<typeof addressLine>[0][];
};

function LocationList({ locations, selected, setSelected, isSwitching, confirm }: LocationListProps) {
  const { t } = useI18n();
  const hasCart = useCartStore(({ cartItems }) => cartItems.length > 0);
  const [isAsking, setIsAsking] = useState(false);
  const proceed = async () => {
    setIsAsking(false);
    await emptyCart().catch(() => {});
    confirm();
  };
  return (
    <ResponsivePageLayout
      bottomAction={
        <Button
          size="large"
          label={t('auth.selectLocation.continueToPos')}
          trailingIcon="arrow-forward"
          busy={isSwitching}
          disabled={!selected}
          onPress={hasCart ? () => setIsAsking(true) : confirm}
        />
      }
    >
      <PageHeading
        icon="business"
        title={t('auth.selectLocation.title')}
        subtitle={t('auth.selectLocation.subtitle')}
      />
      <View accessibilityRole="radiogroup" style={styles.list}>
        {locations.map((location) => (
          <LocationCard
            key={location.id}
            name={location.name}
            address={addressLine(location, t)}
            isSelected={location.id === selected?.id}
            onPress={() => setSelected(location)}
          />
        ))}
      </View>
      <ConfirmModal
        visible={isAsking}
        title={t('auth.selectLocation.clearCartTitle')}
        message={t('auth.selectLocation.clearCartMessage')}
        confirmText={t('auth.selectLocation.proceed')}
        iconName="warning-outline"
        onConfirm={() => void proceed()}
        onCancel={() => setIsAsking(false)}
      />
    </ResponsivePageLayout>
  );
}

const styles = StyleSheet.create({
  list: { gap: Spacing.md - 4 },
});
