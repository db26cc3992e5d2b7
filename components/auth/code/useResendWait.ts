import { useCallback, useEffect, useState } from 'react';

const RESEND_COOLDOWN_SECONDS = 60;

/** Counts from the last code sent to the moment when a new one may be asked for. */
export function useResendWait() {
  const [sentAt, setSentAt] = useState(() => Date.now());
  const [secondsLeft, setSecondsLeft] = useState(RESEND_COOLDOWN_SECONDS);

  useEffect(() => {
    if (secondsLeft === 0) return undefined;
    const timer = setTimeout(() => setSecondsLeft(secondsLeft - 1), 1000);
    return () => clearTimeout(timer);
  }, [secondsLeft]);

  const restart = useCallback(() => {
    setSentAt(Date.now());
    setSecondsLeft(RESEND_COOLDOWN_SECONDS);
  }, []);
  return { sentAt, secondsLeft, canResend: secondsLeft === 0, restart };
}
