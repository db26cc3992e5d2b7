import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { Colors, FontSizes, Spacing } from '../theme';
import type { IconName } from '../ui/Button';
import { Toggle } from './Toggle';

interface SwitchRowProps {
  icon?: IconName;
  label: string;
  hint?: string;
  value: boolean;
  onChange: (value: boolean) => void;
}

export function SwitchRow({ icon, label, hint, value, onChange }: SwitchRowProps) {
  return (
    <View style={styles.row}>
      {icon ? <Ionicons name={icon} size={20} color={Colors.gray500} /> : null}
      <View style={styles.texts}>
        <Text style={styles.label}>{label}</Text>
        {hint ? <Text style={styles.hint}>{hint}</Text> : null}
      </View>
      <Toggle label={label} value={value} onChange={onChange} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: Spacing.md - 4 },
  texts: { flex: 1 },
  label: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray800 },
  hint: { fontSize: FontSizes.sm, color: Colors.gray500 },
});
