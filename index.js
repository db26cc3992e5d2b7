/* oxlint-disable import/no-unassigned-import -- both prepare what is imported after them */
import '@expo/metro-runtime';
import 'expo-router/build/fast-refresh';
import { renderRootComponent } from 'expo-router/build/renderRootComponent';
import { App } from './App';

renderRootComponent(App);
