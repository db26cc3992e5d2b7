import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Modal, Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { NativeAlertHost, showNativeAlert } from './alert';

test('asks above an open dialog and closes by its buttons only', async () => {
  const onPress = vi.fn();
  render(
    <>
      <NativeAlertHost />
      <Modal visible>
        <Text>Orders</Text>
      </Modal>
    </>,
  );
  showNativeAlert('Clock Out', 'Are you sure?', [
    { text: 'Cancel', style: 'cancel' },
    { text: 'Clock Out', style: 'destructive', onPress },
  ]);

  const message = await screen.findByText('Are you sure?');
  const isBelow = screen.getByText('Orders').compareDocumentPosition(message);
  expect(isBelow & Node.DOCUMENT_POSITION_FOLLOWING).toBeTruthy();

  await userEvent.keyboard('{Escape}');
  await userEvent.click(message);
  expect(screen.queryByText('Are you sure?')).not.toBeNull();

  await userEvent.click(screen.getByRole('button', { name: 'Clock Out' }));
  expect(onPress).toHaveBeenCalledOnce();
  expect(screen.queryByText('Are you sure?')).toBeNull();
});
