/** The register as the browser tests see it: exported app, fresh demonstration data. */
import { startBackend } from '../local-backend/server';

const [port, webRoot = 'dist'] = process.argv.slice(2);
void startBackend({ port: Number(port), seed: true, webRoot }).then(({ url }) => console.log(url));
