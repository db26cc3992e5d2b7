import { outside } from './outside';
import { sockets } from './printer';
import { storage } from './storage';
import { taskModules } from './tasks';
import { viewModules } from './views';

/** A native module that does nothing but what is played of it. */
const silent = (played: object = {}): object =>
  new Proxy(played, { get: (module, name) => Reflect.get(module, name) ?? (() => {}) });

const constants = (values: object) => silent({ getConstants: () => values });

const screen = { width: 1280, height: 800, scale: 1, fontScale: 1, densityDpi: 160 };

/** Nobody hears back from these while the register opens and sells. */
const SILENT = [
  'AccessibilityInfo',
  'FileReaderModule',
  'ImageLoader',
  'KeyboardObserver',
  'NativeAnimatedModule',
  'PermissionsAndroid',
  'StripeSdk',
  'Vibration',
  'WebSocketModule',
];

export const nativeModules = {
  ...Object.fromEntries(SILENT.map((name) => [name, silent()])),
  ...taskModules,
  ...viewModules,
  AppState: constants({ initialAppState: 'active' }),
  DeviceInfo: constants({ Dimensions: { windowPhysicalPixels: screen, screenPhysicalPixels: screen } }),
  ExceptionsManager: silent({
    reportException: ({ message }: { message: string }) => outside.fail(message),
  }),
  IntentAndroid: { getInitialURL: async () => null },
  // Without an answer, each flag has its usual value.
  NativeReactNativeFeatureFlagsCxx: {},
  PlatformConstants: constants({ reactNativeVersion: { major: 0, minor: 85, patch: 3 }, Version: 34 }),
  RNCAsyncStorage: storage,
  SourceCode: constants({ scriptURL: 'assets://index.android.bundle' }),
  StatusBarManager: constants({ HEIGHT: 24 }),
  StripeTerminalReactNative: constants({}),
  TcpSockets: sockets,
};
