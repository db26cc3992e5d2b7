import { StyleSheet, TextInput, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import type { useCodeBoxes } from './useCodeBoxes';

interface CodeBoxesProps {
  entry: ReturnType<typeof useCodeBoxes>;
  locked: boolean;
  onComplete: (code: string) => void;
}

export function CodeBoxes({ entry, locked, onComplete }: CodeBoxesProps) {
  const { otp, boxes, handleOtpChange, handleKeyPress } = entry;
  const { t } = useI18n();
  return (
    <View style={[styles.row, locked ? styles.locked : null]}>
      {otp.map((digit, index) => (
        <TextInput
          // The place is all that a box is.
          key={index}
          ref={(box) => {
            boxes.current[index] = box;
          }}
          accessibilityLabel={`${t('auth.verifyOtp.title')} ${index + 1}`}
          value={digit}
          onChangeText={(text) => {
            const code = handleOtpChange(text, index);
            if (code) onComplete(code);
          }}
          onKeyPress={({ nativeEvent }) => handleKeyPress(nativeEvent.key, index)}
          autoFocus={index === 0}
          editable={!locked}
          keyboardType="number-pad"
          maxLength={1}
          selectTextOnFocus
          style={[styles.box, digit ? styles.filled : null]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center', gap: Spacing.sm + 2 },
  locked: { opacity: 0.5 },
  box: {
    flex: 1,
    minWidth: 0,
    maxWidth: 62,
    height: 72,
    borderWidth: 2,
    borderColor: Colors.borderDark,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
    fontSize: FontSizes.xxxl - 2,
    fontWeight: '700',
    color: Colors.gray900,
    textAlign: 'center',
    outlineColor: Colors.primary,
  },
  filled: { borderColor: Colors.primary },
});
