import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { Colors, FontSizes, Spacing } from '../theme';
import { AppModal } from './AppModal';
import { Button } from './Button';

interface BusyCoverProps {
  visible: boolean;
  text: string;
  /** Missing where nobody may come in between. */
  onCancel?: () => void;
  /** What runs can't be called back: "Cancel" would promise that. */
  goesOn?: boolean;
}

const keepOpen = () => {};

/** Lies over everything while something runs. */
export function BusyCover({ visible, text, onCancel, goesOn = false }: BusyCoverProps) {
  const { t } = useI18n();
  return (
    <AppModal
      visible={visible}
      onRequestClose={onCancel ?? keepOpen}
      width={320}
      cardStyle={styles.card}
      testID="busy"
    >
      <ActivityIndicator size="large" color={Colors.primary} />
      <Text style={styles.text}>{text}</Text>
      {onCancel ? (
        <Button label={t(goesOn ? 'common.close' : 'common.cancel')} look="secondary" onPress={onCancel} />
      ) : null}
    </AppModal>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: Spacing.md, padding: Spacing.xl },
  text: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray800, textAlign: 'center' },
});
