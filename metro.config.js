const path = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// Their files come and go while the bundler watches, and none of them belongs to the app.
const notApp = ['.cache', '.data', 'android', 'dist', 'test-results'].map((name) =>
  path.join(__dirname, name),
);
const escaped = notApp.map((folder) => folder.replaceAll(/[\\^$*+?.()|[\]{}]/g, '\\$&'));
config.resolver.blockList = [
  config.resolver.blockList,
  new RegExp(`^(?:${escaped.join('|')})[\\\\/]`),
].flat();

// Bundled files hold the settings they were built with, so kept ones serve no others.
const settings = Object.keys(process.env).filter((name) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion =
  JSON.stringify(process.env, settings.toSorted()) + JSON.stringify(require('./app.json'));

// A module runs when it is first used, not when the app starts: the first screen does without a third of them.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: false, inlineRequires: true },
});

module.exports = config;
