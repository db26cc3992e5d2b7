import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, it, vi } from 'vitest';
import { alertStaff } from '../../app/services/payments/notices';
import { openAfter } from '../../app/store/openAfter';
import { resetScopeCaches } from '../../app/utils/authStorage';
import { AppModal } from './AppModal';
import { AwaitedCover } from './AwaitedCover';

const open = vi.fn<(answer: string) => string>((answer) => `${answer} is open`);

/** Something that staff ask for, and the way to answer it. */
function ask(goesOn = false) {
  let answer = (_value: string) => {};
  let fail = (_reason: Error) => {};
  const promise = new Promise<string>((resolve, reject) => {
    answer = resolve;
    fail = reject;
  });
  return { opened: openAfter(promise, open, { goesOn }), answer, fail };
}

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const cover = () => screen.queryByText('Loading...');
const press = async (name: string) => {
  vi.useRealTimers();
  await userEvent.click(screen.getByRole('button', { name }));
};
const pressEscape = () => {
  vi.useRealTimers();
  return userEvent.keyboard('{Escape}');
};

beforeEach(() => {
  vi.useFakeTimers();
  render(
    <>
      <AwaitedCover />
      <AppModal visible onRequestClose={() => {}} testID="beneath">
        {null}
      </AppModal>
    </>,
  );
  return () => vi.useRealTimers();
});

it('opens what was asked for, above open dialogs and without a cover when the answer is quick', async () => {
  const { opened, answer } = ask();
  await pass(10);
  expect(document.querySelectorAll('[aria-modal]')).toHaveLength(1);
  await pass(90);
  // Nobody sees it, but it takes the taps.
  const dialogs = [...document.querySelectorAll('[aria-modal]')];
  expect(dialogs).toHaveLength(2);
  expect(dialogs[0].contains(screen.getByTestId('beneath'))).toBe(true);
  await pass(290);
  expect(cover()).toBeNull();
  answer('Receipt');
  await pass(0);
  expect(await opened).toBe('Receipt is open');
  await pass(1000);
  expect(document.querySelectorAll('[aria-modal]')).toHaveLength(1);
});

it.each([
  ['"Cancel"', () => press('Cancel')],
  ['"Close", where the work goes on all the same', () => press('Close'), true],
  ['Escape', pressEscape],
  ['leaving the location', () => act(() => resetScopeCaches())],
  ['a message that must be read', () => act(async () => alertStaff('#503', 'Please refund $6.50 in cash.'))],
])('opens nothing after %s, whatever the answer', async (_way, giveUp, goesOn?: boolean) => {
  for (const end of [
    ({ answer }: ReturnType<typeof ask>) => answer('Payment'),
    ({ fail }: ReturnType<typeof ask>) => fail(new Error('No such order')),
  ]) {
    vi.useFakeTimers();
    const late = ask(goesOn);
    await pass(400);
    expect(cover()).not.toBeNull();
    await giveUp();
    // Whoever gave it up may ask anew at once.
    expect(await late.opened).toBeNull();
    expect(cover()).toBeNull();
    end(late);
  }
  expect(open).not.toHaveBeenCalled();
});

it('opens only what was asked for last', async () => {
  const first = ask();
  const second = ask();
  expect(await first.opened).toBeNull();
  first.answer('Receipt');
  await pass(400);
  expect(cover()).not.toBeNull();
  second.answer('Payment');
  expect(await second.opened).toBe('Payment is open');
  expect(open).toHaveBeenCalledExactlyOnceWith('Payment');
});

it('leaves a failure to whoever asked, and lets staff go on', async () => {
  const { opened, fail } = ask();
  await pass(400);
  fail(new Error('No such order'));
  await act(() => expect(opened).rejects.toThrow('No such order'));
  expect(cover()).toBeNull();
});
