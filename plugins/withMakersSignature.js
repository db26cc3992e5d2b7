const { withAppBuildGradle } = require('expo/config-plugins');

const DEBUG_KEY = 'signingConfig signingConfigs.debug';

const SIGNATURE = `signingConfigs {
        release {
            storeFile file(System.getenv('ANDROID_KEYSTORE') ?: 'none')
            storePassword System.getenv('ANDROID_KEYSTORE_PASSWORD')
            keyAlias System.getenv('ANDROID_KEY_ALIAS')
            keyPassword System.getenv('ANDROID_KEY_PASSWORD') ?: System.getenv('ANDROID_KEYSTORE_PASSWORD')
        }`;

const NEEDED = [
  'ANDROID_KEYSTORE',
  'ANDROID_KEYSTORE_PASSWORD',
  'ANDROID_KEY_ALIAS',
  'EXPO_PUBLIC_SUPABASE_URL',
  'EXPO_PUBLIC_SUPABASE_ANON_KEY',
];

const CHECK = `
gradle.taskGraph.whenReady { graph ->
    def missing = [${NEEDED.map((name) => `'${name}'`).join(', ')}].findAll { !System.getenv(it) }
    if (missing && graph.allTasks.any { it.project == project && it.name.startsWith('packageRelease') }) {
        throw new GradleException("A release has the maker's signature and knows its backend. Set " + missing.join(', ') + '.')
    }
}
`;

/**
 * Tablets take an update only from whoever signed the app before. The template signs releases with a key that everybody
 * has, so anybody's package would pass for one. And without its backend the app would close at its start.
 */
module.exports = (config) =>
  withAppBuildGradle(config, (mod) => {
    const { contents } = mod.modResults;
    const [head, release, ...rest] = contents.split(/^ {8}release \{$/m);
    if (!head.includes('signingConfigs {') || !release?.includes(DEBUG_KEY) || rest.length > 0) {
      throw new Error('The build file of the Android app no longer says how releases are signed.');
    }
    mod.modResults.contents = [
      head.replace('signingConfigs {', SIGNATURE),
      release.replace(DEBUG_KEY, 'signingConfig signingConfigs.release'),
    ]
      .join('        release {')
      .concat(CHECK);
    return mod;
  });
