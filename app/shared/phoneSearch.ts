const LOOKS_LIKE_PHONE = /^[\d\s()+.-]+$/;
/** Guests are stored with and without it, and the screens show none. */
const COUNTRY_CODE = /^(?:\+\s*1|1(?=\D|\d{10}$))/;

const nationalDigits = (phone: string) => phone.trim().replace(COUNTRY_CODE, '').replaceAll(/\D/g, '');

/** Whether a typed search means this phone, or a part of it, however the two are written. */
export function matchesPhone(phone: string | null | undefined, query: string): boolean {
  if (!phone || !LOOKS_LIKE_PHONE.test(query)) return false;
  const digits = nationalDigits(query);
  return digits !== '' && nationalDigits(phone).includes(digits);
}
