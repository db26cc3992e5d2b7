import { useRef } from 'react';
import type { LayoutChangeEvent, ScrollView } from 'react-native';

// By then the keyboard has taken its room.
const KEYBOARD_DELAY_MS = 120;
const NAME_BELOW_PHONE = 44;

export type FormField = 'phone' | 'name' | 'address' | 'email';

/** Keeps the field in use in view, however little room the keyboard leaves. */
export function useFieldScroll(isWide: boolean) {
  const scrollRef = useRef<ScrollView>(null);
  const addressTop = useRef(0);

  const scrollTo = (field: FormField) => {
    setTimeout(() => {
      const tops = {
        phone: 0,
        name: isWide ? 0 : NAME_BELOW_PHONE,
        address: Math.max(0, addressTop.current - 6),
      };
      if (field === 'email') scrollRef.current?.scrollToEnd({ animated: true });
      else scrollRef.current?.scrollTo({ y: tops[field], animated: true });
    }, KEYBOARD_DELAY_MS);
  };
  const onAddressLayout = (event: LayoutChangeEvent) => {
    addressTop.current = event.nativeEvent.layout.y;
  };
  return { scrollRef, scrollTo, onAddressLayout };
}
