import { ExpoRoot } from 'expo-router';
import { pages } from './app/navigation/pages';

export function App() {
  return <ExpoRoot context={pages} />;
}
