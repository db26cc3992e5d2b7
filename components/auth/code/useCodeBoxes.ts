import { useCallback, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { OTP_LENGTH } from './verifyOtpFlow';

const EMPTY: readonly string[] = Array.from({ length: OTP_LENGTH }, () => '');

/** The digits typed so far and the way from box to box. */
export function useCodeBoxes() {
  const [otp, setOtp] = useState(EMPTY);
  const boxes = useRef<(TextInput | null)[]>([]);
  const focus = (index: number) => boxes.current[index]?.focus();

  /** Gives the whole code when a digit has filled the last gap. */
  const handleOtpChange = (text: string, index: number): string | null => {
    if (!/^\d?$/.test(text)) return null;
    const next = otp.with(index, text);
    setOtp(next);
    if (!text) return null;
    focus(index + 1);
    return next.every(Boolean) ? next.join('') : null;
  };

  const handleKeyPress = (key: string, index: number) => {
    if (key === 'Backspace' && !otp[index]) focus(index - 1);
  };

  const startOver = useCallback(() => {
    setOtp(EMPTY);
    // The boxes can't take the focus before they are unlocked.
    setTimeout(() => boxes.current[0]?.focus(), 50);
  }, []);

  return { otp, boxes, handleOtpChange, handleKeyPress, startOver };
}
