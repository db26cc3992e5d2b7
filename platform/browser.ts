/** Opens a web address in the system's browser. Rejects when it can't. */
export async function openAddress(address: string): Promise<void> {
  const opened = window.open(address, '_blank');
  if (!opened) throw new Error('The browser blocked the new window.');
  opened.opener = null;
}
