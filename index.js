/* oxlint-disable import/no-unassigned-import -- these prepare what is imported after them */
import './platform/builtins';
import '@expo/metro-runtime';
import 'expo-router/build/fast-refresh';
import { renderRootComponent } from 'expo-router/build/renderRootComponent';
import { App } from './App';

const start = () => renderRootComponent(App);

// Libraries try out what a browser can't do. While the whole script still runs, each such error has it read again.
if (process.env.EXPO_OS === 'web') queueMicrotask(start);
else start();
