import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { BorderRadius, Colors, FontSizes } from '../../theme';
import { IconButton } from '../../ui/IconButton';

interface QuantityStepperProps {
  quantity: number;
  onDecrease: () => void;
  onIncrease: () => void;
  style?: StyleProp<ViewStyle>;
}

export function QuantityStepper({ quantity, onDecrease, onIncrease, style }: QuantityStepperProps) {
  return (
    <View style={[styles.stepper, style]}>
      <IconButton icon="remove" label="−" onPress={onDecrease} style={styles.step} />
      <Text style={styles.quantity}>{quantity}</Text>
      <IconButton icon="add" label="+" onPress={onIncrease} style={styles.step} />
    </View>
  );
}

const styles = StyleSheet.create({
  stepper: {
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray100,
  },
  step: { width: 48, height: '100%', minHeight: 44 },
  quantity: {
    minWidth: 32,
    fontSize: FontSizes.lg,
    fontWeight: '700',
    color: Colors.gray900,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
});
