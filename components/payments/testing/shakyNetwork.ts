interface Loss {
  part: 'request' | 'answer';
  address: string;
  times: number;
}

const reach = globalThis.fetch;
let losses: Loss[] = [];
let slow: { address: string; end: Promise<void> } | null = null;

/** Loses calls to an address: the request before the work is done, or the answer after it. */
export function lose(part: Loss['part'], address: string, times = 1): void {
  losses.push({ part, address, times });
}

/** Lets calls to an address wait until the returned function is called. */
export function holdUp(address: string): () => void {
  let goOn = () => {};
  const end = new Promise<void>((resolve) => {
    goOn = resolve;
  });
  slow = { address, end };
  return goOn;
}

export function repairNetwork(): void {
  losses = [];
  slow = null;
}

export const shakyFetch = async (input: RequestInfo | URL, init?: RequestInit): Promise<Response> => {
  const url = String(typeof input === 'object' && 'url' in input ? input.url : input);
  if (slow && url.includes(slow.address)) await slow.end;
  const loss = losses.find(({ address, times }) => times > 0 && url.includes(address));
  if (loss) loss.times -= 1;
  if (loss?.part === 'request') throw new TypeError('fetch failed');
  const response = await reach(input, init);
  if (loss) throw new TypeError('fetch failed');
  return response;
};
