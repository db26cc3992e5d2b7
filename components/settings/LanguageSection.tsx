import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { LANGUAGE_META, type LanguageCode, SUPPORTED_LANGUAGES } from '../../app/i18n/languages';
import { translate } from '../../app/i18n/translate';
import { showToast } from '../../app/store/toasts';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { SettingsSection } from './SettingsSection';

export function LanguageSection() {
  const { t, language, setLanguage } = useI18n();
  const choose = async (wanted: LanguageCode) => {
    if (wanted === language) return;
    const chosen = await setLanguage(wanted);
    const name = { language: LANGUAGE_META[chosen].nativeLabel };
    showToast(
      'success',
      translate('settings.language.updatedTitle', null, chosen),
      translate('settings.language.updatedMessage', name, chosen),
    );
  };
  return (
    <SettingsSection icon="globe-outline" title={t('settings.language.sectionTitle')}>
      <Text style={styles.text}>{t('settings.language.subtitle')}</Text>
      <View accessibilityRole="radiogroup" style={styles.options}>
        {SUPPORTED_LANGUAGES.map((code) => (
          <LanguageCard
            key={code}
            code={code}
            isActive={code === language}
            onChoose={() => void choose(code)}
          />
        ))}
      </View>
    </SettingsSection>
  );
}

interface LanguageCardProps {
  code: LanguageCode;
  isActive: boolean;
  onChoose: () => void;
}

function LanguageCard({ code, isActive, onChoose }: LanguageCardProps) {
  const { t } = useI18n();
  const { short, nativeLabel } = LANGUAGE_META[code];
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={nativeLabel}
      aria-checked={isActive}
      onPress={onChoose}
      style={({ pressed }) => [styles.option, pressed && styles.pressed, isActive && styles.active]}
    >
      <Text style={[styles.short, isActive && styles.activeShort]}>{short}</Text>
      <Text style={[styles.name, isActive && styles.activeText]}>{nativeLabel}</Text>
      {isActive ? (
        <View style={styles.badge}>
          <Ionicons name="checkmark" size={14} color={Colors.primary} />
          <Text style={styles.activeText}>{t('settings.language.activeBadge')}</Text>
        </View>
      ) : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  text: { fontSize: FontSizes.sm, color: Colors.gray500 },
  options: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.md - 4 },
  option: {
    minWidth: 140,
    minHeight: 64,
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md - 4,
    paddingHorizontal: Spacing.md,
    borderWidth: 1.5,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
  },
  pressed: { backgroundColor: Colors.gray50 },
  active: { borderColor: Colors.primary, backgroundColor: '#FEF2F2' },
  short: {
    overflow: 'hidden',
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: BorderRadius.md,
    fontSize: FontSizes.sm,
    fontWeight: '800',
    color: Colors.gray600,
    backgroundColor: Colors.gray100,
  },
  activeShort: { color: Colors.white, backgroundColor: Colors.primary },
  name: { flex: 1, fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray800 },
  activeText: { fontWeight: '700', color: Colors.primary },
  badge: { flexDirection: 'row', alignItems: 'center', gap: 3 },
});
