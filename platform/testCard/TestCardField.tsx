import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../components/theme';
import { type CardText, EMPTY_CARD, FORMATS, TEST_CARDS, isComplete, keepTypedCard } from './typedCard';

const FIELDS: { field: keyof CardText; placeholder: string; flex: number }[] = [
  { field: 'number', placeholder: 'Card number', flex: 5 },
  { field: 'expiry', placeholder: 'MM/YY', flex: 2 },
  { field: 'cvc', placeholder: 'CVC', flex: 1.6 },
  { field: 'postalCode', placeholder: 'ZIP', flex: 2 },
];

interface TestCardFieldProps {
  onChange: (isComplete: boolean) => void;
  disabled?: boolean;
}

export function TestCardField({ onChange, disabled = false }: TestCardFieldProps) {
  const [card, setCard] = useState(EMPTY_CARD);
  useEffect(() => () => keepTypedCard(EMPTY_CARD), []);

  const change = (next: CardText) => {
    setCard(next);
    keepTypedCard(next);
    onChange(isComplete(next));
  };
  return (
    <View style={styles.all}>
      <View style={styles.box}>
        {FIELDS.map(({ field, placeholder, flex }) => (
          <TextInput
            key={field}
            value={card[field]}
            onChangeText={(typed) => change({ ...card, [field]: FORMATS[field](typed) })}
            placeholder={placeholder}
            placeholderTextColor={Colors.textDisabled}
            accessibilityLabel={placeholder}
            inputMode={field === 'postalCode' ? 'text' : 'numeric'}
            editable={!disabled}
            style={[styles.input, { flex }]}
          />
        ))}
      </View>
      <View style={styles.tests}>
        <Text style={styles.hint}>Test cards:</Text>
        {TEST_CARDS.map(({ name, number }) => (
          <Pressable
            key={name}
            accessibilityRole="button"
            disabled={disabled}
            onPress={() => change({ number, expiry: '12/34', cvc: '123', postalCode: '94103' })}
            style={styles.test}
          >
            <Text style={styles.testText}>{name}</Text>
          </Pressable>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  all: { gap: Spacing.sm },
  box: {
    flexDirection: 'row',
    height: 52,
    borderWidth: 1,
    borderColor: Colors.borderDark,
    borderRadius: BorderRadius.md,
    backgroundColor: Colors.white,
    overflow: 'hidden',
  },
  input: {
    minWidth: 0,
    paddingHorizontal: Spacing.sm,
    fontSize: FontSizes.md,
    color: Colors.textPrimary,
    outlineWidth: 0,
  },
  tests: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  hint: { fontSize: FontSizes.sm, color: Colors.textSecondary },
  test: {
    minHeight: 32,
    paddingHorizontal: Spacing.md,
    justifyContent: 'center',
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.gray100,
  },
  testText: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
});
