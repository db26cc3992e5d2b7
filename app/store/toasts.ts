import { create } from 'zustand';

export type ToastKind = 'success' | 'error' | 'info';

export interface Toast {
  id: number;
  kind: ToastKind;
  title: string;
  text?: string;
  durationMs: number;
}

const DEFAULT_DURATION_MS = 4000;

interface ToastState {
  toast: Toast | null;
  /** Places that can show a toast, oldest first. A dialog brings its own, since it covers the page's. */
  hosts: string[];
}

export const useToastStore = create<ToastState>(() => ({ toast: null, hosts: [] }));

let lastId = 0;
let timer: ReturnType<typeof setTimeout> | undefined;
/** Remarks for which there was no room yet. */
let waiting: Toast[] = [];

function present(toast: Toast | null) {
  clearTimeout(timer);
  useToastStore.setState({ toast });
  if (toast) timer = setTimeout(hideToast, toast.durationMs);
}

export function hideToast() {
  present(waiting.shift() ?? null);
}

/** For the moment when it has become untrue: what it asked for is done. */
export function hideErrorToast() {
  if (useToastStore.getState().toast?.kind === 'error') hideToast();
}

function makeToast(kind: ToastKind, title: string, text?: string, durationMs = DEFAULT_DURATION_MS): Toast {
  lastId += 1;
  waiting = waiting.filter((other) => other.title !== title);
  return { id: lastId, kind, title, text, durationMs };
}

/**
 * Shows a short notice above everything else. The outcome of what staff just did takes the place of the notice before;
 * a remark waits, or it would cover an outcome that nobody has read yet.
 */
export function showToast(kind: ToastKind, title: string, text?: string, durationMs?: number) {
  const toast = makeToast(kind, title, text, durationMs);
  const { toast: current } = useToastStore.getState();
  if (kind === 'info' && current && current.kind !== 'info') waiting.push(toast);
  else present(toast);
}

/** For work that has several outcomes: each is shown after the one before it. */
export function showNextToast(kind: ToastKind, title: string, text?: string) {
  const toast = makeToast(kind, title, text);
  if (useToastStore.getState().toast) waiting.push(toast);
  else present(toast);
}

export function addToastHost(id: string): () => void {
  useToastStore.setState(({ hosts }) => ({ hosts: [...hosts, id] }));
  return () => useToastStore.setState(({ hosts }) => ({ hosts: hosts.filter((host) => host !== id) }));
}
