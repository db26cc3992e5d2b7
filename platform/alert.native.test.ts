import { Alert, type AlertButton, AppState, type AppStateStatus } from 'react-native';
import { expect, test, vi } from 'vitest';

/** Android's only place for a dialog. */
let shown: { title: string; buttons: AlertButton[] } | null = null;
let isInFront = true;
vi.spyOn(Alert, 'alert').mockImplementation((title, _message, buttons = []) => {
  if (isInFront) shown = { title, buttons };
});
const toldOfApp = vi.spyOn(AppState, 'addEventListener');
const { showNativeAlert } = await import('./alert.native');

function bringToFront(state: AppStateStatus): void {
  isInFront = state === 'active';
  for (const [, listener] of toldOfApp.mock.calls) listener(state);
}

function press(dialog = shown): void {
  if (dialog === shown) shown = null;
  dialog?.buttons[0]?.onPress?.();
}

test('staff read every notice, one after the other, also those from behind another app', () => {
  const onPress = vi.fn();
  showNativeAlert('Give back $2.00', '', [{ text: 'OK', onPress }]);
  showNativeAlert('Give back $5.00', '', [{ text: 'OK' }]);
  expect(shown?.title).toBe('Give back $2.00');
  const first = shown;
  press();
  // Another tap that was on its way.
  press(first);
  expect(onPress).toHaveBeenCalledOnce();
  expect(shown?.title).toBe('Give back $5.00');
  press();

  bringToFront('background');
  showNativeAlert('Card Payment Given Back', '', [{ text: 'OK' }]);
  expect(shown).toBeNull();
  bringToFront('active');
  expect(shown?.title).toBe('Card Payment Given Back');
});
