import { create } from 'zustand';
import { registerResetOnScopeChange } from '../utils/authStorage';

type GiveUp = () => void;

interface Waiting {
  /** Something is being booked or printed, which happens all the same when nobody waits for it any more. */
  goesOn?: boolean;
}

/** The way to give up what staff wait for. While there is one, a cover keeps them where they are. */
export const useAwaited = create<Waiting & { giveUp: GiveUp | null }>(() => ({ giveUp: null }));

/** The work goes on, but opens nothing any more. */
export const giveUpAwaited = (): void => useAwaited.getState().giveUp?.();

registerResetOnScopeChange(giveUpAwaited);

/**
 * For all that opens only once there is an answer: dialogs, pages, questions, the system's own windows. Staff can't turn
 * to something else meanwhile, over which it would open. They can give it up, and then it never opens; asking for
 * something else gives it up, too. Gives what `open` gives, or null as soon as it was given up, when a failure of the
 * answer means nothing to them any more.
 */
export async function openAfter<Answer, Opened>(
  answer: Promise<Answer>,
  open: (answer: Answer) => Opened | Promise<Opened>,
  { goesOn = false }: Waiting = {},
): Promise<Opened | null> {
  giveUpAwaited();
  let giveUp: GiveUp = () => {};
  const isAwaited = () => useAwaited.getState().giveUp === giveUp;
  const end = () => {
    if (isAwaited()) useAwaited.setState({ giveUp: null });
  };
  const givenUp = new Promise<null>((resolve) => {
    giveUp = () => {
      end();
      resolve(null);
    };
  });
  useAwaited.setState({ giveUp, goesOn });
  try {
    const answered = await Promise.race([answer.then((value) => ({ value })), givenUp]);
    // What opens takes the place of the cover, so that there is no moment without either.
    return answered && isAwaited() ? open(answered.value) : null;
  } finally {
    end();
  }
}
