import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { ClearableField } from '../../ui/ClearableField';

interface ListHeaderProps {
  title: string;
  stats: ReactNode;
  isRefreshing: boolean;
  onRefresh: () => void;
  /** Further buttons. */
  children?: ReactNode;
}

/** What a list of orders is, how much there is of it, and what can be done with it as a whole. */
export function ListHeader({ title, stats, isRefreshing, onRefresh, children }: ListHeaderProps) {
  const { t } = useI18n();
  return (
    <View style={styles.header}>
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      <View style={styles.stats}>{stats}</View>
      {children}
      <Button
        label={t(isRefreshing ? 'common.refreshing' : 'common.refresh')}
        icon="refresh"
        look="outline"
        size="small"
        busy={isRefreshing}
        onPress={onRefresh}
        style={isRefreshing ? styles.dimmed : null}
      />
    </View>
  );
}

export function OrderSearch({
  value,
  onChangeText,
}: {
  value: string;
  onChangeText: (text: string) => void;
}) {
  const { t } = useI18n();
  return (
    <ClearableField
      icon="search"
      placeholder={t('orders.searchPlaceholder')}
      autoCapitalize="none"
      autoCorrect={false}
      value={value}
      onChangeText={onChangeText}
      style={styles.search}
    />
  );
}

export const listStyles = StyleSheet.create({
  screen: { flex: 1, gap: Spacing.sm, paddingVertical: Spacing.sm + 2, paddingHorizontal: Spacing.md },
  filters: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: Spacing.md },
  content: { flex: 1, gap: Spacing.sm },
  tabs: { flexShrink: 1 },
  area: { flex: 1 },
  table: {
    flex: 1,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  columnLabel: {
    fontSize: FontSizes.xs,
    fontWeight: '700',
    color: Colors.gray500,
    textTransform: 'uppercase',
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: Spacing.md,
    borderTopWidth: 1,
    borderTopColor: Colors.borderLight,
  },
});

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  // A long title breaks into two lines before a figure is cut off.
  title: { flexShrink: 1, fontSize: FontSizes.xxl, lineHeight: 28, fontWeight: '800', color: Colors.gray900 },
  stats: { flexGrow: 1, flexShrink: 0 },
  dimmed: { opacity: 0.6 },
  search: { flex: 1, minWidth: 190, maxWidth: 400 },
});
