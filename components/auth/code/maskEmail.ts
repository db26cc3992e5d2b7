/** Enough of an address to recognise one's own, and no more. */
export function maskEmailForDisplay(email?: string | null): string {
  const [name = '', domain] = (email ?? '').split('@');
  if (!domain) return email ?? '';
  return `${name.slice(0, 2)}***@${domain.slice(0, 2)}***${domain.slice(domain.lastIndexOf('.'))}`;
}
