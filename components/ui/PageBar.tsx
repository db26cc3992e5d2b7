import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { Button } from './Button';
import { pageNumbers } from './pages';

interface PageBarProps {
  page: number;
  pageCount: number;
  setPage: (page: number) => void;
}

/** Leads through a list in pages. */
export const PageBar = memo(function PageBar({ page, pageCount, setPage }: PageBarProps) {
  const { t } = useI18n();
  return (
    <View testID="page-bar" style={styles.bar}>
      <Button
        label={t('common.previous')}
        icon="chevron-back"
        look="outline"
        size="small"
        disabled={page <= 1}
        onPress={() => setPage(page - 1)}
      />
      {pageNumbers(page, pageCount).map((number, place) =>
        number === null ? (
          <Text key={`gap ${place < 2 ? 'before' : 'after'}`} style={styles.gap}>
            ...
          </Text>
        ) : (
          <PageNumber key={number} number={number} isCurrent={number === page} onPress={setPage} />
        ),
      )}
      <Button
        label={t('common.next')}
        trailingIcon="chevron-forward"
        look="outline"
        size="small"
        disabled={page >= pageCount}
        onPress={() => setPage(page + 1)}
      />
    </View>
  );
});

interface PageNumberProps {
  number: number;
  isCurrent: boolean;
  onPress: (page: number) => void;
}

function PageNumber({ number, isCurrent, onPress }: PageNumberProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={String(number)}
      aria-current={isCurrent ? 'page' : undefined}
      onPress={() => onPress(number)}
      style={({ pressed }) => [styles.number, pressed && styles.pressed, isCurrent && styles.current]}
    >
      <Text style={[styles.label, isCurrent && styles.currentLabel]}>{number}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: Spacing.sm },
  gap: { minWidth: 24, fontSize: FontSizes.md, color: Colors.gray500, textAlign: 'center' },
  number: {
    minWidth: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BorderRadius.lg,
  },
  pressed: { backgroundColor: Colors.gray200 },
  current: { backgroundColor: Colors.primary },
  label: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray700, fontVariant: ['tabular-nums'] },
  currentLabel: { color: Colors.white },
});
