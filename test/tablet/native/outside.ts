/** What the played native side may use of Node.js. Only texts, numbers and functions cross: objects would bring their own builtins. */
export interface Outside {
  setTimeout: (job: () => void, ms: number) => number;
  clearTimeout: (id: number) => void;
  setInterval: (job: () => void, ms: number) => number;
  queueMicrotask: (job: () => void) => void;
  now: () => number;
  randomUUID: () => string;
  encode: (text: string) => Uint8Array;
  /** Takes a request as JSON, and answers in JSON. */
  ask: (request: string) => Promise<string>;
  /** What a printer gets, in base64. */
  print: (bytes: string) => void;
  /** An error that closes the app on a tablet. */
  fail: (message: string) => void;
}

declare global {
  var outside: Outside;
}

export const { outside } = globalThis;
