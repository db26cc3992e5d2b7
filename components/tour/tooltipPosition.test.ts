import { describe, expect, it } from 'vitest';
import { computeTooltipPosition } from './tooltipPosition';

const rect = (x: number, y: number, width: number, height: number) => ({ x, y, width, height });
const TABLET = { width: 1024, height: 768 };
const FLAT_CARD = { width: 440, height: 300 };

describe('card beside the highlighted element', () => {
  it.each([
    ['nothing', null, undefined, { top: 174, left: 292, placement: 'center' }],
    [
      'an element at the left',
      rect(100, 100, 200, 50),
      undefined,
      { top: 12, left: 324, placement: 'right' },
    ],
    [
      'an element at the right',
      rect(600, 100, 300, 50),
      undefined,
      { top: 12, left: 136, placement: 'left' },
    ],
    ['a wide one above', rect(200, 100, 600, 50), FLAT_CARD, { top: 174, left: 280, placement: 'below' }],
    ['a wide one below', rect(100, 500, 800, 200), FLAT_CARD, { top: 176, left: 280, placement: 'above' }],
    ['one that fills the screen', rect(50, 50, 900, 650), undefined, { placement: 'center' }],
    ['an empty one', rect(100, 100, 0, 50), undefined, { placement: 'center' }],
    ['one never measured', rect(Number.NaN, 100, 200, 50), undefined, { placement: 'center' }],
  ] as const)('for %s', (_case, target, card, expected) => {
    expect(computeTooltipPosition(target, TABLET, card)).toMatchObject({
      width: 440,
      maxHeight: 744,
      ...expected,
    });
  });

  it('is cut rather than laid over an element that waits for a tap, however high it has become', () => {
    const tabs = rect(120, 120, 680, 64);
    const screen = { width: 1024, height: 600 };
    for (const height of [300, 380, 500]) {
      const card = { width: 440, height, leastHeight: 260 };
      expect(computeTooltipPosition(tabs, screen, card)).toMatchObject({ top: 208, maxHeight: 380 });
    }
  });

  it('never leaves the safe area, however narrow', () => {
    const insets = { top: 30, left: 40, right: -5, bottom: Number.NaN };
    const { left, top, width, maxHeight } = computeTooltipPosition(
      null,
      { width: 400, height: 300 },
      {},
      insets,
    );
    expect({ left, top, width, maxHeight }).toEqual({ left: 52, top: 42, width: 336, maxHeight: 246 });
  });
});
