import { Pressable, StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { Toggle } from './Toggle';
import { AMBER, GREEN } from './tones';

interface ChannelModeProps {
  heading: string;
  text: string;
  liveLabel: string;
  testLabel: string;
  isTestMode: boolean;
  onSwitch: (testMode: boolean) => void;
}

/** The payment mode of the counter or of the website. */
export function ChannelMode({ heading, text, liveLabel, testLabel, isTestMode, onSwitch }: ChannelModeProps) {
  const { border, faint } = isTestMode ? AMBER : GREEN;
  return (
    <View style={[styles.channel, { borderColor: border, backgroundColor: faint }]}>
      <View style={styles.row}>
        <Text style={styles.heading}>{heading}</Text>
        <Toggle
          label={heading}
          value={!isTestMode}
          onColor={GREEN.strong}
          offColor={AMBER.strong}
          onChange={(isLive) => onSwitch(!isLive)}
        />
      </View>
      <Text style={styles.text}>{text}</Text>
      <View style={styles.row}>
        <ModeButton
          label={liveLabel}
          color={isTestMode ? null : GREEN.strong}
          onPress={() => onSwitch(false)}
        />
        <ModeButton
          label={testLabel}
          color={isTestMode ? AMBER.strong : null}
          onPress={() => onSwitch(true)}
        />
      </View>
    </View>
  );
}

/** Filled while its mode is in force. */
function ModeButton({ label, color, onPress }: { label: string; color: string | null; onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      aria-pressed={color !== null}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        pressed && styles.pressed,
        color !== null && { borderColor: color, backgroundColor: color },
      ]}
    >
      <Text style={[styles.buttonText, color !== null && styles.filled]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  channel: {
    minWidth: 300,
    flex: 1,
    gap: Spacing.sm,
    padding: Spacing.md - 4,
    borderWidth: 1,
    borderRadius: BorderRadius.lg,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  heading: { flex: 1, fontSize: FontSizes.sm + 1, fontWeight: '700', color: Colors.gray900 },
  text: { flexGrow: 1, fontSize: FontSizes.sm, lineHeight: 20, color: Colors.gray700 },
  button: {
    minHeight: 44,
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: Spacing.sm,
    borderWidth: 1,
    borderColor: Colors.borderDark,
    borderRadius: BorderRadius.md,
    backgroundColor: Colors.white,
  },
  pressed: { backgroundColor: Colors.gray100 },
  buttonText: { fontSize: 13, fontWeight: '700', color: Colors.gray700, textAlign: 'center' },
  filled: { color: Colors.white },
});
