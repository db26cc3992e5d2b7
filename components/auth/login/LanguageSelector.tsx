import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { LANGUAGE_META, SUPPORTED_LANGUAGES } from '../../../app/i18n/languages';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';

export function LanguageSelector() {
  const { t, language, setLanguage } = useI18n();
  return (
    <View style={styles.group} accessibilityRole="radiogroup" accessibilityLabel={t('common.language')}>
      <Ionicons name="globe-outline" size={20} color={Colors.gray500} style={styles.globe} />
      {SUPPORTED_LANGUAGES.map((code) => {
        const { short, nativeLabel } = LANGUAGE_META[code];
        const isActive = code === language;
        return (
          <Pressable
            key={code}
            accessibilityRole="radio"
            accessibilityLabel={nativeLabel}
            accessibilityState={{ checked: isActive, selected: isActive }}
            onPress={() => void setLanguage(code)}
            style={[styles.pill, isActive ? styles.active : null]}
          >
            <Text style={[styles.label, isActive ? styles.activeLabel : null]}>{short}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  group: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  globe: { marginRight: Spacing.xs },
  pill: {
    minWidth: 54,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BorderRadius.full,
  },
  active: { backgroundColor: Colors.primary },
  label: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray600 },
  activeLabel: { fontWeight: '800', color: Colors.white },
});
