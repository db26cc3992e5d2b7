import { fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, it, vi } from 'vitest';
import { ErrorBoundary } from './ErrorBoundary';

it('shows the way on and draws the screens again', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  let isBroken = true;
  const Screen = () => {
    if (isBroken) throw new Error('No menu');
    return <Text>Menu</Text>;
  };
  const onReset = vi.fn<() => void>().mockImplementation(() => {
    throw new Error('No route');
  });
  render(
    <ErrorBoundary onReset={onReset}>
      <Screen />
    </ErrorBoundary>,
  );
  isBroken = false;
  fireEvent.click(screen.getByRole('button', { name: 'Try Again' }));
  expect(screen.getByText('Menu')).toBeDefined();
  expect(onReset).toHaveBeenCalledOnce();
});
