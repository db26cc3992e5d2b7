/*
 * Checks the overlay's rectangles against a 1280 by 800 window: the frames around a target must
 * cover its surroundings but not the target itself.
 */
import { expect, it } from 'vitest';
import { type Box, boxOf, frameAround, holeOf } from './boxes';

const WINDOW = { width: 1280, height: 800 };
/**
 * Left and top edges count as inside, right and bottom do not: a box from 100 to 900 holds x 899
 * but not x 900.
 */
const covers = (boxes: readonly Box[], x: number, y: number) =>
  boxes.some((b) => x >= b.left && x < b.left + b.width && y >= b.top && y < b.top + b.height);

it('leaves the target open up to its edge, and nothing beside it', () => {
  const target = { x: 100, y: 50, width: 800, height: 120 };
  const hole = holeOf(target, WINDOW);
  const covered = [
    ...frameAround(hole, { left: 0, top: 0, ...WINDOW }),
    ...frameAround(boxOf(target, WINDOW), hole),
  ];
  for (const [x, y] of [
    [100, 50],
    [899, 169],
    [500, 100],
  ]) {
    expect(covers(covered, x, y)).toBe(false);
  }
  for (const [x, y] of [
    [99, 100],
    [500, 49],
    [900, 100],
    [500, 170],
    [0, 0],
    [1279, 799],
  ]) {
    expect(covers(covered, x, y)).toBe(true);
  }
});

// In the second row the left edge, 1400 - 8 = 1392, lies past the window's right edge, so the
// width is 0 and not -112.
it.each([
  [
    { x: -20, y: 700, width: 100, height: 300 },
    { left: 0, top: 692, width: 88, height: 108 },
  ],
  [
    { x: 1400, y: 10, width: 50, height: 50 },
    { left: 1392, top: 2, width: 0, height: 66 },
  ],
])('cuts the hole around %o at the edges of the window', (target, hole) => {
  expect(holeOf(target, WINDOW)).toEqual(hole);
});
