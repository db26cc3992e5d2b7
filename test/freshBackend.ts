import { beforeAll } from 'vitest';
import { isRunning, reset } from '../local-backend/testing';

// The files of a worker share a server, and none should meet the restaurants of another.
beforeAll(async () => {
  if (isRunning()) await reset();
});
