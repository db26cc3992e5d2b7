import type { ComponentProps } from 'react';
import { DOUBLE_TAP_MS } from '../../app/shared/doubleTap';
import { Button } from './Button';
import { useIsAfter } from './useIsAfter';

/** For a dialog that follows a tap: the second tap of a double one may land here, and was not meant for this. */
export function FollowUpButton({ disabled, ...props }: ComponentProps<typeof Button>) {
  const isReady = useIsAfter(DOUBLE_TAP_MS);
  return <Button {...props} disabled={disabled || !isReady} />;
}
