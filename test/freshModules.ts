import { vi } from 'vitest';

// Test files share a process. Whatever the one before still holds, its stores and its stand-ins for other modules,
// must not reach the next.
vi.resetModules();
vi.unstubAllEnvs();
