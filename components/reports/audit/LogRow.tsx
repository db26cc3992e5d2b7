import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Colors, FontSizes, Spacing } from '../../theme';

interface LogRowProps {
  title: string;
  tags: ReactNode;
  details: string;
  /** What can be done with it. */
  children: ReactNode;
}

/** Something that happened, and what it was. */
export const LogRow = ({ title, tags, details, children }: LogRowProps) => (
  <View style={styles.row}>
    <View style={styles.texts}>
      <View style={styles.name}>
        <Text numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        {tags}
      </View>
      <Text numberOfLines={1} style={styles.details}>
        {details}
      </Text>
    </View>
    {children}
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingVertical: Spacing.sm,
    borderTopWidth: 1,
    borderTopColor: Colors.borderLight,
  },
  texts: { flex: 1, minWidth: 0, gap: 3 },
  name: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: { flexShrink: 1, fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  details: { fontSize: FontSizes.sm, color: Colors.gray500, fontVariant: ['tabular-nums'] },
});
