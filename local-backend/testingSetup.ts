export { prepareSchema as setup } from './database/open';
