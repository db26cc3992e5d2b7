import { ExpoRoot } from 'expo-router';

// The router takes each file it is given for a page, and app/ also holds modules. Pages are the lower-case files.
const pages = require.context('./app', true, /^\.\/(?:\([a-z]+\)\/)?[a-z_-]+\.tsx$/);

export function App() {
  return <ExpoRoot context={pages} />;
}
