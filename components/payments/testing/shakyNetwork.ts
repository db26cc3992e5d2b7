interface Loss {
  part: 'request' | 'answer';
  address: string;
  times: number;
}

const reach = globalThis.fetch;
let losses: Loss[] = [];

/** Loses calls to an address: the request before the work is done, or the answer after it. */
export function lose(part: Loss['part'], address: string, times = 1): void {
  losses.push({ part, address, times });
}

export function repairNetwork(): void {
  losses = [];
}

export const shakyFetch = async (input: RequestInfo | URL, init?: RequestInit): Promise<Response> => {
  const url = String(typeof input === 'object' && 'url' in input ? input.url : input);
  const loss = losses.find(({ address, times }) => times > 0 && url.includes(address));
  if (loss) loss.times -= 1;
  if (loss?.part === 'request') throw new TypeError('fetch failed');
  const response = await reach(input, init);
  if (loss) throw new TypeError('fetch failed');
  return response;
};
