/*
 * Simulates the rule that a delivery can't go out while its kitchen status is pending. Choosing a
 * status sets the stage and clears the last outcome; pressing the button turns the stage into an
 * outcome, and the two together pick the button's look and the message below it. All of this is
 * local state, so it starts over when the widget is mounted again.
 */
import { useState } from 'react';
import { Animated, Platform, StyleSheet, Text } from 'react-native';
import { playHaptic } from '../../../platform/haptics';
import { useTourText } from '../overlay/texts';
import { ActionButton, AMBER, Banner, BLUE, Caption, Choice, GREEN, PracticeBox } from './parts';

const TEXTS = 'tour.interactives.dispatchGate';
export const DISPATCH_GATE_STATUSES = [
  { id: 'pending', key: 'statusPending', color: AMBER },
  { id: 'in-process', key: 'statusInProcess', color: BLUE },
  { id: 'ready', key: 'statusReady', color: GREEN },
] as const;

/**
 * Horizontal offsets, run one after another at 55 ms each, 275 ms in all. The last one has to be
 * 0, or the button would come to rest beside its place.
 */
const SHAKE = [-8, 8, -6, 6, 0];
/**
 * The web has no native animation driver, so the shake runs in JavaScript there.
 */
const useNativeDriver = Platform.OS !== 'web';

function useShake() {
  // The initializer runs once, so a re-render in the middle of a shake keeps the value that is
  // moving.
  const [offset] = useState(() => new Animated.Value(0));
  const shake = () => {
    offset.setValue(0);
    Animated.sequence(
      SHAKE.map((toValue) => Animated.timing(offset, { toValue, duration: 55, useNativeDriver })),
    ).start();
  };
  return { shake, style: { transform: [{ translateX: offset }] } };
}

/** Sends a delivery out once the kitchen has begun it, and not before. */
export function DispatchKitchenGateWidget() {
  const text = useTourText();
  const { shake, style } = useShake();
  const [stage, setStage] = useState('pending');
  const [outcome, setOutcome] = useState<'dispatched' | 'refused' | null>(null);
  // Anything but pending opens the gate, so a status added to the list counts as open unless this
  // line changes.
  const isOpen = stage !== 'pending';
  const say = (key: string) => text(`${TEXTS}.${key}`);

  const choose = (id: string) => {
    setStage(id);
    // An outcome belongs to the status it was tried with. Without this, the dispatched message
    // would still show after going back to pending.
    setOutcome(null);
  };
  // The locked button takes presses too, because the refusal is what brings up the reason.
  const dispatch = () => {
    playHaptic(isOpen ? 'success' : 'warning');
    setOutcome(isOpen ? 'dispatched' : 'refused');
    if (!isOpen) shake();
  };

  return (
    <PracticeBox id="dispatch-kitchen-gate">
      <Caption>{say('ticketLabel')}</Caption>
      <Caption>{say('kitchenStatusLabel')}</Caption>
      <Choice
        options={DISPATCH_GATE_STATUSES.map(({ id, key, color }) => ({ id, label: say(key), color }))}
        chosenId={stage}
        onChoose={choose}
      />
      <Animated.View style={style}>
        {outcome === 'dispatched' ? (
          <ActionButton
            look="ready"
            icon="checkmark-circle"
            label={say('dispatchedBtn')}
            onPress={dispatch}
          />
        ) : isOpen ? (
          <ActionButton look="allowed" icon="bicycle" label={say('unlockedBtn')} onPress={dispatch} />
        ) : (
          <ActionButton look="refused" icon="lock-closed" label={say('lockedBtn')} onPress={dispatch} />
        )}
      </Animated.View>
      {outcome === 'refused' ? <Banner tone="warning">{say('lockedReason')}</Banner> : null}
      {isOpen && !outcome ? <Text style={styles.hint}>{say('unlockedHint')}</Text> : null}
      {outcome === 'dispatched' ? <Banner tone="success">{say('dispatchedSuccess')}</Banner> : null}
    </PracticeBox>
  );
}

const styles = StyleSheet.create({
  hint: { fontSize: 13, fontWeight: '600', textAlign: 'center', color: BLUE },
});
