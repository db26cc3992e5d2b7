import { fireEvent, render, screen } from '@testing-library/react';
import { describe, expect, it, vi } from 'vitest';
import * as haptics from '../../../platform/haptics';
import type { InteractiveId } from '../catalogue/types';
import PosTourInteractives from './PosTourInteractives';

const felt = vi.spyOn(haptics, 'playHaptic');
const show = (interactiveId: InteractiveId) => render(<PosTourInteractives interactiveId={interactiveId} />);
const press = (name: string) => {
  felt.mockClear();
  fireEvent.click(screen.getByRole('button', { name }));
};
const choose = (name: string) => fireEvent.click(screen.getByRole('tab', { name }));
const sees = (...texts: (string | RegExp)[]) => texts.forEach((text) => screen.getByText(text));

describe('practice', () => {
  it('settles a split bill only once nothing is due', () => {
    show('split-payment');
    press('+$10.00 Cash');
    sees('$14.50');
    press('Add tenders until Due reaches $0.00');
    expect(felt).toHaveBeenCalledWith('warning');

    press('+$14.50 Card');
    press('$14.50 Card');
    sees('$14.50', /has been cancelled automatically/);
    press('+$14.50 Card');
    expect(screen.queryByText(/has been cancelled automatically/)).toBeNull();
    press('Process Payment');
    expect(felt).toHaveBeenCalledWith('success');
    sees(/^Paid:/, '$0.00');

    choose('Pay Later');
    sees('$24.50');
    press('Confirm Pay Later ($24.50)');
    press('Reset Sim');
    choose('Split Tender');
    sees('$24.50', 'Add tenders until Due reaches $0.00');
  });

  it('counts the tickets that were judged rightly, by their latest answer', () => {
    show('update-rules-quiz');
    press('Can Edit');
    press('Next Ticket');
    press('Locked');
    expect(felt).toHaveBeenCalledWith('warning');
    sees('1/3 Mastered', 'Not quite');
    press('Can Edit');
    press('Next Ticket');
    press('Locked');
    sees('3/3 Mastered!');
    press('Replay Quiz');
    sees('0/3 Mastered', /#4018/);
  });

  it('sends a delivery out only once the kitchen has begun it', () => {
    show('dispatch-kitchen-gate');
    press('Dispatch Locked (Kitchen Pending)');
    expect(felt).toHaveBeenCalledWith('warning');
    sees(/The kitchen has not started this order/);
    choose('Ready');
    expect(screen.queryByText(/The kitchen has not started this order/)).toBeNull();
    press('Dispatch to Available Driver');
    sees('Dispatched! Driver En Route');
    choose('Pending');
    sees('Dispatch Locked (Kitchen Pending)');
  });

  it.each([
    ['cancel-refund-outcomes', 'Unpaid', 'Cancelled', /\$0\.00 moves/],
    ['close-shift-guards', 'Uncaptured Hold', 'AUTO-PROTECTED', /never orphaned/],
  ] as const)('%s shows what becomes of a chosen case', (id, tab, outcome, text) => {
    show(id);
    choose(tab);
    expect(screen.getByText(outcome)).toBeTruthy();
    sees(text);
  });
});
