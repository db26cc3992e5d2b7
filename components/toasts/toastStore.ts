import { create } from 'zustand';

export type ToastKind = 'success' | 'error' | 'info';

export interface Toast {
  id: number;
  kind: ToastKind;
  title: string;
  text?: string;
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

export function hideToast() {
  clearTimeout(timer);
  useToastStore.setState({ toast: null });
}

/** For the moment when it has become untrue: what it asked for is done. */
export function hideErrorToast() {
  if (useToastStore.getState().toast?.kind === 'error') hideToast();
}

/** Shows a short notice above everything else; a new one takes the place of the one before. */
export function showToast(kind: ToastKind, title: string, text?: string, durationMs = DEFAULT_DURATION_MS) {
  clearTimeout(timer);
  lastId += 1;
  useToastStore.setState({ toast: { id: lastId, kind, title, text } });
  timer = setTimeout(hideToast, durationMs);
}

export function addToastHost(id: string): () => void {
  useToastStore.setState(({ hosts }) => ({ hosts: [...hosts, id] }));
  return () => useToastStore.setState(({ hosts }) => ({ hosts: hosts.filter((host) => host !== id) }));
}
