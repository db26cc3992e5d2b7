import { soon } from './tasks';

interface Emitter {
  emit: (event: string, data: object) => void;
}

const modules = new Map<string, () => Emitter>();

export const registerCallableModule = (name: string, make: () => Emitter) => modules.set(name, make);

/** Tells the app something unasked. */
export const emit = (event: string, data: object): void =>
  soon(() => modules.get('RCTDeviceEventEmitter')?.().emit(event, data));
