import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Shadows, Spacing } from '../theme';
import type { IconName } from '../ui/Button';

interface PageHeadingProps {
  icon: IconName;
  title: string;
  subtitle: string;
  children?: ReactNode;
}

/** What a step of the sign-in is about. */
export function PageHeading({ icon, title, subtitle, children }: PageHeadingProps) {
  return (
    <View style={styles.heading}>
      <View style={styles.tile}>
        <Ionicons name={icon} size={36} color={Colors.primary} />
      </View>
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      <Text style={styles.subtitle}>{subtitle}</Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { alignItems: 'center', marginBottom: Spacing.xl },
  tile: {
    ...Shadows.medium,
    width: 76,
    height: 76,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BorderRadius.xl + 4,
    backgroundColor: Colors.white,
  },
  title: {
    marginTop: Spacing.lg - 4,
    fontSize: FontSizes.xxxl,
    fontWeight: '800',
    color: Colors.gray900,
    textAlign: 'center',
  },
  subtitle: {
    marginTop: Spacing.xs + 2,
    fontSize: FontSizes.md + 1,
    lineHeight: 25,
    color: Colors.gray500,
    textAlign: 'center',
  },
});
