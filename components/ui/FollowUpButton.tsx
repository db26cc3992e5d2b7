import { type ComponentProps, useEffect, useState } from 'react';
import { Button } from './Button';

const DOUBLE_TAP_MS = 400;

/** For a dialog that follows a tap: the second tap of a double one may land here, and was not meant for this. */
export function FollowUpButton({ disabled, ...props }: ComponentProps<typeof Button>) {
  const [isReady, setIsReady] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsReady(true), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, []);
  return <Button {...props} disabled={disabled || !isReady} />;
}
