import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { Screens } from './Screens';

const world = vi.hoisted(() => ({
  segments: [] as string[],
  isBroken: true,
  router: { replace: vi.fn<(route: string) => void>() },
}));
vi.mock('expo-router', () => ({
  default: { router: world.router, useSegments: () => world.segments },
}));
vi.mock('./RootNavigator', () => ({
  RootNavigator: () => {
    if (world.isBroken) throw new Error('Broken');
    return 'The same page';
  },
}));

it.each([
  ['a tab that crashed for the menu', ['(tabs)', 'reports'], [['/(tabs)/pos']]],
  ['no page of the sign-in, but tries it again', ['login'], []],
])('leaves %s', (_case, segments, routes) => {
  vi.spyOn(console, 'error').mockReturnValue();
  Object.assign(world, { segments, isBroken: true });
  render(<Screens />);
  world.isBroken = false;
  fireEvent.click(screen.getByRole('button', { name: 'Try Again' }));
  expect(world.router.replace.mock.calls).toEqual(routes);
  expect(screen.getByText('The same page')).toBeDefined();
});
