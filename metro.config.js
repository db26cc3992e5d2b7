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

module.exports = config;
