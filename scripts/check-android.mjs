// Generates the Android project in a folder of its own and checks what a tablet build stands or falls with.
// Building the package itself takes the Android tools, which this check does without.
import { spawnSync } from 'node:child_process';
import { cpSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { root } from './setup.mjs';

/**
 * A new folder for each run keeps the generated project out of the working copy and lets several
 * checks run at once.
 */
const project = mkdtempSync(join(tmpdir(), 'register-android-'));
/**
 * What generating the project reads from the root. These are copied rather than linked, so
 * anything the generator writes to them stays in the temporary folder.
 */
const PROJECT_FILES = ['app.json', 'app.config.js', 'package.json', 'index.js', 'plugins', 'assets'];

/**
 * Runs a package's command-line script with the Node that runs this check, inside the temporary
 * project, and returns what it printed. The script of expo itself is bin/cli; other packages name
 * theirs after themselves, as in expo-modules-autolinking/bin/expo-modules-autolinking.js.
 */
const expo = (name, ...args) => {
  const bin = join(root, 'node_modules', name, 'bin');
  const script = name === 'expo' ? join(bin, 'cli') : join(bin, `${name}.js`);
  const { status, stdout, stderr } = spawnSync(process.execPath, [script, ...args], {
    cwd: project,
    encoding: 'utf8',
    env: { ...process.env, CI: '1', EXPO_NO_TELEMETRY: '1' },
    maxBuffer: 64 * 1024 * 1024,
  });
  // The status is null when the process could not start or was killed by a signal, so that throws
  // too.
  if (status !== 0) throw new Error(`${name} ${args.join(' ')} failed:\n${stdout}${stderr}`);
  return stdout;
};
const generated = (path) => readFileSync(join(project, 'android', path), 'utf8');

/**
 * The tag is left open after the name, so that each check can add what must follow: "/>" for a
 * plain request, or a tools attribute that removes the permission or its limit.
 */
const permission = (name) => `<uses-permission android:name="android.permission.${name}"`;
const SOCKETS = 'node_modules/react-native-tcp-socket/android/src/main/java/com/asterinet/react/tcpsocket';
const LIBRARIES = [
  '@react-native-async-storage/async-storage',
  '@stripe/stripe-react-native',
  '@stripe/stripe-terminal-react-native',
  'react-native-tcp-socket',
];

/**
 * Returns the names of the checks that failed, or an empty list. Each name is worded to complete
 * the sentence "does not hold that the app ...", which is how the caller prints it.
 */
function findFaults() {
  const { version } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));
  // The build number is worked out from these three: version 1.4.2 gives 100 + 40 + 2, so 142. The
  // check looks for it with the line break after it, so that 1420 would not pass for 142.
  const [major, minor, patch] = version.split('.').map(Number);
  const manifest = generated('app/src/main/AndroidManifest.xml');
  const build = generated('build.gradle');
  const appBuild = generated('app/build.gradle');
  const properties = generated('gradle.properties');
  // The linked libraries come as an object keyed by package name, which is why the last checks ask
  // with "in".
  const linked = JSON.parse(
    expo('expo-modules-autolinking', 'react-native-config', '--platform', 'android', '--json'),
  ).dependencies;
  // Reads the library's Java source from the installed packages, not from the generated project.
  const sockets = (name) => readFileSync(join(root, SOCKETS, `${name}.java`), 'utf8');
  // Split into whole names, so that "keyboardHidden" alone does not count as "keyboard". Without
  // the attribute the list is empty and the checks on it fail.
  const configChanges = /android:configChanges="([^"]*)"/.exec(manifest)?.[1].split('|') ?? [];

  // Most checks look for exact text in the generated files, so a change in spacing or attribute
  // order fails them as well. For the debug signature the text is split at its line: two pieces
  // mean that it occurs exactly once.
  const checks = {
    'asks for the exact location on every Android version': manifest.includes(
      `${permission('ACCESS_FINE_LOCATION')} tools:remove="android:maxSdkVersion"/>`,
    ),
    'asks for the approximate location': manifest.includes(`${permission('ACCESS_COARSE_LOCATION')}/>`),
    'may find Bluetooth readers': manifest.includes(permission('BLUETOOTH_SCAN')),
    'may connect to Bluetooth readers': manifest.includes(permission('BLUETOOTH_CONNECT')),
    'may use the network': manifest.includes(permission('INTERNET')),
    'never draws over other apps': manifest.includes(
      `${permission('SYSTEM_ALERT_WINDOW')} tools:node="remove"`,
    ),
    'never reads shared files': manifest.includes(
      `${permission('READ_EXTERNAL_STORAGE')} tools:node="remove"`,
    ),
    'asks for nothing that only cards held to the tablet need': [
      'READ_PHONE_STATE',
      'NFC',
      'MODIFY_AUDIO_SETTINGS',
      'HIDE_OVERLAY_WINDOWS',
    ].every((name) => manifest.includes(`${permission(name)} tools:node="remove"`)),
    "stays open at a slip in a library's memory": manifest.includes('tools:remove="android:gwpAsanMode"'),
    'keeps its data out of cloud backups': manifest.includes('android:allowBackup="false"'),
    'stands in landscape':
      manifest.includes('android:screenOrientation="landscape"') &&
      manifest.includes(
        '<property android:name="android.window.PROPERTY_COMPAT_ALLOW_RESTRICTED_RESIZABILITY" android:value="true"/>',
      ),
    'keeps its dialogs when a keyboard is plugged in': ['keyboard', 'keyboardHidden', 'navigation'].every(
      (change) => configChanges.includes(change),
    ),
    "keeps its dialogs when the tablet's language or sizes change": [
      'locale',
      'layoutDirection',
      'fontScale',
      'density',
    ].every((change) => configChanges.includes(change)),
    'answers to its own scheme': manifest.includes('<data android:scheme="zorvanik"/>'),
    'looks for new bundles only when asked': manifest.includes(
      'EXPO_UPDATES_CHECK_ON_LAUNCH" android:value="NEVER"',
    ),
    [`is version ${version}`]: appBuild.includes(`versionName "${version}"`),
    'has the build number of its version': appBuild.includes(
      `versionCode ${major * 100 + minor * 10 + patch}\n`,
    ),
    "is released with the maker's signature only":
      appBuild.split('signingConfig signingConfigs.debug').length === 2 &&
      appBuild.includes('signingConfig signingConfigs.release') &&
      appBuild.includes("'ANDROID_KEYSTORE', "),
    'is released with its backend only': appBuild.includes(
      "'EXPO_PUBLIC_SUPABASE_URL', 'EXPO_PUBLIC_SUPABASE_ANON_KEY'",
    ),
    'runs bundles of its own version only': generated('app/src/main/res/values/strings.xml').includes(
      `name="expo_runtime_version">${version}<`,
    ),
    'is compiled with a Kotlin that the card reader accepts': build.includes('kotlin-gradle-plugin:2.2.0'),
    'runs from Android 8 on': properties.includes('android.minSdkVersion=26'),
    'has room for the orders that wait for the network': properties.includes('AsyncStorage_db_size_in_MB=64'),
    'probes printers side by side': sockets('TcpSocketModule').includes('N_THREADS = 32'),
    'leaves no threads behind when it has printed': ['listenExecutor', 'writeExecutor'].every((executor) =>
      sockets('TcpSocketClient').includes(`${executor}.shutdown();`),
    ),
    ...Object.fromEntries(LIBRARIES.map((name) => [`contains ${name}`, name in linked])),
  };
  return Object.keys(checks).filter((name) => !checks[name]);
}

try {
  for (const file of PROJECT_FILES) cpSync(join(root, file), join(project, file), { recursive: true });
  // The packages are linked, as copying them would be slow. The link must stand before expo runs,
  // since the project's config and plugins load packages from there. "junction" matters on Windows
  // only, where it needs no special rights.
  symlinkSync(join(root, 'node_modules'), join(project, 'node_modules'), 'junction');
  expo('expo', 'prebuild', '--platform', 'android', '--no-install');
  const faults = findFaults();
  if (faults.length > 0) {
    console.error(`The Android project does not hold that the app\n- ${faults.join('\n- ')}`);
    // Sets the exit code instead of exiting, so that the folder is still removed below.
    process.exitCode = 1;
  } else {
    console.log('The Android project is as it should be.');
  }
} finally {
  // Runs after a failure too. Removing the folder takes away the link to node_modules, but not the
  // packages it points to.
  rmSync(project, { recursive: true, force: true });
}
