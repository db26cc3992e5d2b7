import app from '../../../app.json';
import { outside } from './outside';

const done = async () => {};

class EventEmitter {
  addListener() {
    return { remove() {} };
  }
  removeListener() {}
  removeAllListeners() {}
}
class SharedObject extends EventEmitter {
  release() {}
}

interface Answer {
  headers: [string, string][];
  status: number;
  text: string;
}

class NativeResponse extends SharedObject {
  answer: Answer | null = null;
  get _rawHeaders() {
    return this.answer?.headers;
  }
  get status() {
    return this.answer?.status;
  }
  async text() {
    return this.answer?.text;
  }
}

class NativeRequest extends SharedObject {
  constructor(readonly response: NativeResponse) {
    super();
  }
  async start(url: string, init: object, body: Uint8Array | null) {
    const request = { ...init, url, body: body && [...body] };
    this.response.answer = JSON.parse(await outside.ask(JSON.stringify(request))) as Answer;
  }
  cancel() {}
}

/** What the register asks of Expo while it opens and sells. */
const modules = {
  ExpoAsset: { downloadAsync: async () => 'file:///asset' },
  ExpoCrypto: { randomUUID: outside.randomUUID },
  ExpoFetchModule: { NativeRequest, NativeResponse },
  ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: done },
  ExpoKeepAwake: { activate: done, deactivate: done },
  ExpoLinking: { getLinkingURL: () => null },
  ExpoNetwork: { getNetworkStateAsync: async () => ({ isConnected: true }) },
  ExpoUpdates: { isEnabled: false },
  ExponentConstants: { manifest: app.expo, executionEnvironment: 'bare' },
};

export const expo = {
  EventEmitter,
  SharedObject,
  SharedRef: class extends SharedObject {},
  NativeModule: EventEmitter,
  modules: Object.fromEntries(
    Object.entries(modules).map(([name, members]) => [name, Object.assign(new EventEmitter(), members)]),
  ),
};
