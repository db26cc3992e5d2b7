const {
  AndroidConfig,
  withAndroidManifest,
  withGradleProperties,
  withProjectBuildGradle,
} = require('expo/config-plugins');

const FINE_LOCATION = 'android.permission.ACCESS_FINE_LOCATION';
const KOTLIN_PLUGIN = 'org.jetbrains.kotlin:kotlin-gradle-plugin';
const KOTLIN_VERSION = '2.2.0';
const STORAGE_LIMIT_MB = '64';
const KEEPS_ORIENTATION = 'android.window.PROPERTY_COMPAT_ALLOW_RESTRICTED_RESIZABILITY';
/** Android tells of a new language with both of the last two. */
const HARMLESS_CHANGES = ['navigation', 'fontScale', 'density', 'locale', 'layoutDirection'];

/**
 * The card reader's library limits its own request for the exact location to Android 11, and merging the manifests
 * puts that limit on ours. Newer tablets would then refuse each request: no Bluetooth reader, no clock-in position.
 */
const withExactLocation = (config) =>
  withAndroidManifest(config, (mod) => {
    const { manifest } = mod.modResults;
    manifest.$['xmlns:tools'] = 'http://schemas.android.com/tools';
    const entry = manifest['uses-permission'].find(({ $ }) => $['android:name'] === FINE_LOCATION);
    entry.$['tools:remove'] = 'android:maxSdkVersion';
    return mod;
  });

/** From Android 16 on, tablets ignore the orientation that an app asks for unless it has this property. */
const withLandscape = (config) =>
  withAndroidManifest(config, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    application.property = [{ $: { 'android:name': KEEPS_ORIENTATION, 'android:value': 'true' } }];
    return mod;
  });

/**
 * The card reader's library has Android check every library's use of memory, and close the app at a slip that otherwise
 * goes unnoticed.
 */
const withoutMemoryChecks = (config) =>
  withAndroidManifest(config, (mod) => {
    const { $ } = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    $['tools:remove'] = 'android:gwpAsanMode';
    return mod;
  });

/** Android starts the app's screen anew, and closes an open payment, for each change that isn't named here. */
const withLastingScreen = (config) =>
  withAndroidManifest(config, (mod) => {
    const { $ } = AndroidConfig.Manifest.getMainActivityOrThrow(mod.modResults);
    const changes = new Set([...$['android:configChanges'].split('|'), ...HARMLESS_CHANGES]);
    $['android:configChanges'] = [...changes].join('|');
    return mod;
  });

/** The card reader's library needs a newer Kotlin than React Native brings, and the version property isn't enough. */
const withNewerKotlin = (config) =>
  withProjectBuildGradle(config, (mod) => {
    const { contents } = mod.modResults;
    const replaced = contents.replace(
      /classpath\(['"]org\.jetbrains\.kotlin:kotlin-gradle-plugin(:[^'"]*)?['"]\)/,
      `classpath('${KOTLIN_PLUGIN}:${KOTLIN_VERSION}')`,
    );
    if (!replaced.includes(`${KOTLIN_PLUGIN}:${KOTLIN_VERSION}`)) {
      throw new Error('The build file of the Android project no longer names the Kotlin plugin.');
    }
    mod.modResults.contents = replaced;
    return mod;
  });

/** The key-value store holds 6 MB unless told otherwise; caches would crowd out the orders that wait for the network. */
const withRoomForOrders = (config) =>
  withGradleProperties(config, (mod) => {
    mod.modResults.push({ type: 'property', key: 'AsyncStorage_db_size_in_MB', value: STORAGE_LIMIT_MB });
    return mod;
  });

const PARTS = [
  withExactLocation,
  withLandscape,
  withoutMemoryChecks,
  withLastingScreen,
  withNewerKotlin,
  withRoomForOrders,
];

module.exports = (config) => PARTS.reduce((built, withPart) => withPart(built), config);
