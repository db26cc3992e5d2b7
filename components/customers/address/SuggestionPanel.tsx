import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import type { AddressSuggestion } from '../../../app/services/googlePlaces/types';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import type { IconName } from '../../ui/Button';
import type { Panel } from './AddressLookup';

const ROW_HEIGHT = 56;
const ATTRIBUTION_HEIGHT = 20;

interface SuggestionPanelProps {
  panel: Panel;
  maxHeight: number;
  onPick: (suggestion: AddressSuggestion) => void;
}

export function SuggestionPanel({ panel: { state, suggestions }, maxHeight, onPick }: SuggestionPanelProps) {
  const { t } = useI18n();
  switch (state) {
    case 'idle':
      return null;
    case 'loading': {
      // As high as the list that it replaces, or the page would jump with every letter.
      const listHeight = Math.min(suggestions.length * ROW_HEIGHT, maxHeight);
      const minHeight = listHeight && Spacing.xs + listHeight + ATTRIBUTION_HEIGHT;
      return (
        <View style={{ minHeight }}>
          <Remark text={t('pos.customers.searchingAddresses')} />
        </View>
      );
    }
    case 'ok':
      return (
        <>
          <ScrollView
            style={[styles.list, { maxHeight }]}
            nestedScrollEnabled
            keyboardShouldPersistTaps="handled"
            showsVerticalScrollIndicator={suggestions.length > 3}
          >
            {suggestions.map((suggestion, index) => (
              <SuggestionRow
                key={suggestion.placeId}
                suggestion={suggestion}
                isFirst={index === 0}
                onPress={() => onPick(suggestion)}
              />
            ))}
          </ScrollView>
          <Attribution />
        </>
      );
    case 'empty':
      return (
        <>
          <Remark icon="search" text={t('pos.customers.noAddressMatches')} />
          <Attribution />
        </>
      );
    case 'error':
      return (
        <Remark icon="information-circle-outline" text={t('pos.customers.addressSuggestionsUnavailable')} />
      );
  }
}

interface SuggestionRowProps {
  suggestion: AddressSuggestion;
  isFirst: boolean;
  onPress: () => void;
}

function SuggestionRow({
  suggestion: { mainText, secondaryText, description },
  isFirst,
  onPress,
}: SuggestionRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={description}
      onPress={onPress}
      style={({ pressed }) => [styles.row, isFirst ? null : styles.divided, pressed ? styles.pressed : null]}
    >
      <Ionicons name="location-outline" size={20} color={Colors.gray400} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.main}>
          {mainText}
        </Text>
        {secondaryText ? (
          <Text numberOfLines={1} style={styles.secondary}>
            {secondaryText}
          </Text>
        ) : null}
      </View>
    </Pressable>
  );
}

/** Fits into the line that a field keeps free for its error. */
function Remark({ icon, text }: { icon?: IconName; text: string }) {
  return (
    <View style={styles.remark}>
      {icon ? (
        <Ionicons name={icon} size={16} color={Colors.gray500} />
      ) : (
        <ActivityIndicator size={16} color={Colors.primary} />
      )}
      <Text style={styles.remarkText}>{text}</Text>
    </View>
  );
}

/** The terms of the service ask for it. */
function Attribution() {
  const { t } = useI18n();
  return <Text style={styles.attribution}>{t('pos.customers.poweredByGoogle')}</Text>;
}

const styles = StyleSheet.create({
  list: {
    marginTop: Spacing.xs,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  row: {
    minHeight: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm + 4,
    paddingHorizontal: Spacing.md - 2,
  },
  divided: { borderTopWidth: 1, borderTopColor: Colors.borderLight },
  pressed: { backgroundColor: Colors.gray100 },
  texts: { flex: 1 },
  main: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray900 },
  secondary: { fontSize: FontSizes.sm, color: Colors.gray500 },
  remark: {
    minHeight: 20,
    marginTop: Spacing.xs,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
  },
  remarkText: { flexShrink: 1, fontSize: FontSizes.sm, lineHeight: 20, color: Colors.gray500 },
  attribution: {
    height: ATTRIBUTION_HEIGHT,
    paddingTop: Spacing.xs,
    fontSize: FontSizes.xs,
    color: Colors.gray400,
    textAlign: 'right',
  },
});
