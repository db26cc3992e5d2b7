import { fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { describe, expect, it, vi } from 'vitest';
import { AlertProvider, useAlert, type AlertContextValue } from './AlertContext';

function openAlerts(): AlertContextValue {
  let alerts: AlertContextValue | undefined;
  const Screen = () => {
    alerts = useAlert();
    return <Text>behind</Text>;
  };
  render(
    <AlertProvider>
      <Screen />
    </AlertProvider>,
  );
  if (!alerts) throw new Error('The screen was not drawn.');
  return alerts;
}

describe('the shared alert', () => {
  it('closes with its one button', async () => {
    openAlerts().showAlert('Printer found', 42);
    expect(await screen.findByText('Printer found')).toBeTruthy();
    fireEvent.click(screen.getByText('OK'));
    expect(screen.queryByTestId('alert')).toBeNull();
  });

  it('stays until the action that it was given closes it', async () => {
    const onConfirm = vi.fn();
    const { showAlert, hideAlert } = openAlerts();
    showAlert({ title: 'Location updated', onConfirm });
    fireEvent.click(await screen.findByText('OK'));
    expect(onConfirm).toHaveBeenCalledOnce();
    expect(screen.getByTestId('alert')).toBeTruthy();
    hideAlert();
    await vi.waitFor(() => expect(screen.queryByTestId('alert')).toBeNull());
  });

  it('lets a choice open the next alert', async () => {
    const alerts = openAlerts();
    alerts.showAlert('Failed orders', 'Two of them', [
      { text: 'Retry', onPress: () => alerts.showAlert('Sent') },
      { text: 'Close', style: 'cancel' },
    ]);
    fireEvent.click(await screen.findByText('Retry'));
    expect(await screen.findByText('Sent')).toBeTruthy();
    expect(screen.queryByText('Failed orders')).toBeNull();
  });
});
