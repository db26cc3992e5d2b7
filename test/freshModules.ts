import { vi } from 'vitest';

// Test files share a process. Whatever the one before still holds, its stores and its stand-ins for other modules,
// must not reach the next. One thing does all the same: where one file gives a module a stand-in of its own, a later
// vi.mock() without one may get it too. So all files of a project replace a module in the same way.
vi.resetModules();
vi.unstubAllEnvs();
