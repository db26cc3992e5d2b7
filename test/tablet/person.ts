import { vi } from 'vitest';
import type { View } from './native/views';
import type { Tablet } from './tablet';

/** Icons are letters of fonts that hold nothing else. */
const ICONS = /\p{Co}/gu;
const textOf = ({ props, children }: View): string =>
  props.text?.replaceAll(ICONS, '') ?? children.map(textOf).join('');
const labelOf = (view: View) => view.props.accessibilityLabel ?? textOf(view);

const isText = ({ name }: View) => name === 'RCTText';
const isField = ({ name }: View) => name === 'AndroidTextInput';
const isSwitch = ({ name }: View) => name === 'AndroidSwitch';
const isButton = ({ props }: View) => Boolean(props.onClick) && !props.accessibilityState?.disabled;

/** Whoever stands at the tablet. Labels are looked for by how they begin, and waited for. */
export function personAt({ shown, fire }: Tablet) {
  const find = (kind: (view: View) => boolean, label: string) =>
    vi.waitFor(
      () => {
        // What came last lies on top.
        const found = shown().findLast((view) => kind(view) && labelOf(view).startsWith(label));
        if (found) return found;
        throw new Error(`No "${label}" among: ${shown().filter(isText).map(textOf).join(' | ')}`);
      },
      { timeout: 15_000 },
    );

  return {
    see: (text: string) => find(isText, text),
    tap: async (label: string) => fire(await find(isButton, label), 'topClick'),
    type: async (label: string, text: string) =>
      fire(await find(isField, label), 'topChange', { text, eventCount: 1 }),
    switchOn: async (label: string) => fire(await find(isSwitch, label), 'topChange', { value: true }),
  };
}
