import { StyleSheet, Text } from 'react-native';
import { BorderRadius, FontSizes } from '../theme';

export interface TagLook {
  color: string;
  bg: string;
  border: string;
}

export const TAG_LOOKS = {
  green: { color: '#047857', bg: '#ECFDF5', border: '#A7F3D0' },
  amber: { color: '#B45309', bg: '#FFFBEB', border: '#FDE68A' },
  blue: { color: '#1D4ED8', bg: '#EFF6FF', border: '#BFDBFE' },
  grey: { color: '#475569', bg: '#F1F5F9', border: '#CBD5E1' },
  red: { color: '#B91C1C', bg: '#FEF2F2', border: '#FECACA' },
} satisfies Record<string, TagLook>;

export const Tag = ({ label, look }: { label: string; look: TagLook }) => (
  <Text
    numberOfLines={1}
    style={[styles.tag, { color: look.color, backgroundColor: look.bg, borderColor: look.border }]}
  >
    {label}
  </Text>
);

const styles = StyleSheet.create({
  tag: {
    paddingVertical: 2,
    paddingHorizontal: 9,
    borderWidth: 1,
    borderRadius: BorderRadius.full,
    overflow: 'hidden',
    fontSize: FontSizes.xs,
    fontWeight: '700',
  },
});
