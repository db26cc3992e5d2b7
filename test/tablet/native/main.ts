// oxlint-disable-next-line import/no-unassigned-import -- nothing here may keep what the engine lacks
import './missing';
import { registerCallableModule } from './events';
import { expo } from './expo';
import { outside } from './outside';
import { nativeModules } from './reactNative';
import { timers } from './tasks';
import { viewManager } from './views';

export { fire, shown } from './views';

class TextEncoder {
  encode = (text: string) => new Uint8Array(outside.encode(text));
}

/** The names by which React Native and Expo look for the native side. */
Object.assign(globalThis, timers, {
  TextEncoder,
  expo,
  nativeFabricUIManager: viewManager,
  nativeModuleProxy: nativeModules,
  nativePerformanceNow: outside.now,
  RN$Bridgeless: true,
  RN$registerCallableModule: registerCallableModule,
});
