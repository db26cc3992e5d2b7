import { StyleSheet, Text } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { Colors, FontSizes } from '../../theme';

/** Stands out for as long as the choice is open. */
export function RequiredTag({ isMet }: { isMet: boolean }) {
  const { t } = useI18n();
  return <Text style={[styles.tag, isMet && styles.met]}>{t('pos.modifiers.requiredTag')}</Text>;
}

const styles = StyleSheet.create({
  tag: { fontSize: FontSizes.sm, fontWeight: '700', color: Colors.primary },
  met: { fontWeight: '500', color: Colors.gray500 },
});
