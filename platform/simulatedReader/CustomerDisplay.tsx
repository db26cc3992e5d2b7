import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import type { ReaderDisplayCart } from '../readerRecords';
import { stopCollecting } from './payment';
import { type Prompt, type TestCard, useSimulatedReader } from './state';

const dollars = (cents: number) => `$${(cents / 100).toFixed(2)}`;

const TIP_PERCENTS = [15, 18, 20];
const CARDS: { card: TestCard; text: string }[] = [
  { card: 'success', text: 'Tap a good card' },
  { card: 'foreign', text: 'Tap a foreign card' },
  { card: 'declined', text: 'Tap a card that is declined' },
];

/** The simulated reader as the customer sees it. It opens by itself when it asks for something. */
export function CustomerDisplay() {
  const reader = useSimulatedReader((state) => state.reader);
  const cart = useSimulatedReader((state) => state.cart);
  const prompt = useSimulatedReader((state) => state.prompt);
  const [isOpened, setIsOpened] = useState(false);
  if (!reader) return null;

  const isOpen = isOpened || prompt !== null;
  return (
    // The browser draws popovers above everything, so a reader that asks something is in reach while a dialog is open;
    // one that doesn't would only cover the dialog's title. A dialog also takes the focus back from whatever lies
    // outside of it; without focus the buttons work all the same.
    <div
      key={String(isOpen)}
      ref={isOpen ? showAbove : null}
      popover={isOpen ? 'manual' : undefined}
      data-testid="customer-display"
      onMouseDown={(event) => event.preventDefault()}
      style={POPOVER}
    >
      <View style={[styles.device, isOpen && styles.open]}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={reader.label}
          onPress={() => setIsOpened(!isOpened)}
          style={styles.head}
        >
          <View style={styles.light} />
          <Text style={styles.label}>{isOpen ? reader.label : cart ? dollars(cart.total) : 'Reader'}</Text>
        </Pressable>
        {isOpen ? (
          <View style={styles.screen}>
            {prompt ? <PromptView prompt={prompt} /> : null}
            {cart && prompt?.step !== 'result' ? (
              <CartView cart={cart} isBelowPrompt={prompt !== null} />
            ) : null}
            {cart || prompt ? null : <Text style={styles.title}>Welcome</Text>}
          </View>
        ) : null}
      </View>
    </div>
  );
}

function showAbove(element: HTMLElement | null): void {
  if (element && 'showPopover' in element && !element.matches(':popover-open')) element.showPopover();
}

function CartView({ cart, isBelowPrompt }: { cart: ReaderDisplayCart; isBelowPrompt: boolean }) {
  return (
    <ScrollView style={[styles.cart, isBelowPrompt && styles.belowPrompt]}>
      {cart.lineItems.map((line, index) => (
        // The reader is sent whole carts, whose lines have no identity.
        <Row key={index} name={`${line.quantity} × ${line.displayName}`} cents={line.amount} />
      ))}
      <Row name="Tax" cents={cart.tax} />
      <Row name="Total" cents={cart.total} isBold />
    </ScrollView>
  );
}

function Row({ name, cents, isBold = false }: { name: string; cents: number; isBold?: boolean }) {
  return (
    <View style={styles.row}>
      <Text style={[styles.rowName, isBold && styles.bold]}>{name}</Text>
      <Text style={[styles.rowAmount, isBold && styles.bold]}>{dollars(cents)}</Text>
    </View>
  );
}

function PromptView({ prompt }: { prompt: Prompt }) {
  switch (prompt.step) {
    case 'tip':
      return (
        <>
          <Text style={styles.title}>Add a tip?</Text>
          {TIP_PERCENTS.map((percent) => {
            const cents = Math.round((prompt.baseCents * percent) / 100);
            const text = `${percent}%  ${dollars(cents)}`;
            return <Choice key={percent} text={text} onPress={() => prompt.answer(cents)} />;
          })}
          <Choice text="No tip" onPress={() => prompt.answer(0)} />
          <Choice text="Cancel" isQuiet onPress={stopCollecting} />
        </>
      );
    case 'card':
      return (
        <>
          <Text style={styles.title}>{dollars(prompt.amountCents)}</Text>
          <Text style={styles.hint}>Tap, insert or swipe</Text>
          {CARDS.map(({ card, text }) => (
            <Choice key={card} text={text} onPress={() => prompt.answer(card)} />
          ))}
          <Choice text="Cancel" isQuiet onPress={stopCollecting} />
        </>
      );
    case 'wait':
      return <Text style={styles.title}>{prompt.text}</Text>;
    case 'result':
      return (
        <Text style={[styles.title, prompt.isApproved ? styles.approved : styles.refused]}>
          {prompt.text}
        </Text>
      );
  }
}

function Choice({ text, onPress, isQuiet }: { text: string; onPress: () => void; isQuiet?: boolean }) {
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={[styles.choice, isQuiet && styles.quietChoice]}
    >
      <Text style={[styles.choiceText, isQuiet && styles.hint]}>{text}</Text>
    </Pressable>
  );
}

/** At the foot of the sidebar, where it covers nothing of the register. */
const POPOVER = {
  position: 'fixed',
  zIndex: 1,
  inset: 'auto auto 6px 6px',
  margin: 0,
  padding: 0,
  border: 0,
  background: 'transparent',
  overflow: 'visible',
} as const;

const styles = StyleSheet.create({
  device: { borderRadius: 18, backgroundColor: '#1F2937', overflow: 'hidden' },
  open: { width: 264, paddingBottom: 10 },
  head: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 10 },
  light: { width: 8, height: 8, borderRadius: 4, backgroundColor: '#10B981' },
  label: { fontSize: 13, fontWeight: '600', color: '#F9FAFB' },
  screen: { marginHorizontal: 10, padding: 14, gap: 8, borderRadius: 10, backgroundColor: '#FFFFFF' },
  title: { fontSize: 20, fontWeight: '700', textAlign: 'center', color: '#111827' },
  hint: { fontSize: 14, textAlign: 'center', color: '#6B7280' },
  approved: { color: '#047857' },
  refused: { color: '#B91C1C' },
  choice: {
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    backgroundColor: '#EEF2FF',
  },
  quietChoice: { backgroundColor: 'transparent' },
  choiceText: { fontSize: 15, fontWeight: '600', color: '#3730A3' },
  cart: { maxHeight: 240 },
  belowPrompt: { borderTopWidth: 1, borderTopColor: '#E5E7EB', paddingTop: 8 },
  row: { flexDirection: 'row', gap: 8, paddingVertical: 2 },
  rowName: { flex: 1, fontSize: 13, color: '#374151' },
  rowAmount: { fontSize: 13, color: '#374151' },
  bold: { fontSize: 15, fontWeight: '700', color: '#111827' },
});
