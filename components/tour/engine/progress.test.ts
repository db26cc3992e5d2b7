/*
 * Checks what the progress functions make of stored text, from damaged content to a finished
 * training. Each case goes through AsyncStorage, so reading and writing are tested together.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { describe, expect, it } from 'vitest';
import { POS_TRAINING_MODULES } from '../catalogue/modules';
import {
  hasCompletedPosTraining,
  loadTrainingProgress,
  markPosTrainingCompleted,
  NO_PROGRESS,
  POS_TRAINING_STORAGE_KEY,
} from './progress';

const store = (text: string) => AsyncStorage.setItem(POS_TRAINING_STORAGE_KEY, text);

describe('stored training progress', () => {
  it.each(['null', '[]', '{ broken', '{"completedModules":"all","lastCompletedAt":7}'])(
    'reads %s as nothing done yet',
    async (text) => {
      await store(text);
      expect(await loadTrainingProgress()).toEqual(NO_PROGRESS);
    },
  );

  it('keeps each known module once, in order', async () => {
    // The number 3 and the unknown 'gone' are dropped, and the second 'dispatch' adds nothing.
    await store(JSON.stringify({ completedModules: ['dispatch', 3, 'payments', 'gone', 'dispatch'] }));
    expect((await loadTrainingProgress()).completedModules).toEqual(['dispatch', 'payments']);
  });

  it('is complete with the last module only', async () => {
    const ids = POS_TRAINING_MODULES.map(({ id }) => id);
    // Storage must be empty at this point, or modules left by another test would stand first and
    // upset the order expected below.
    for (const id of ids.slice(1)) await markPosTrainingCompleted(id);
    await markPosTrainingCompleted('no such module');
    expect(await hasCompletedPosTraining()).toBe(false);
    // Without an id, the call marks whatever is still open, so the first module ends up last.
    expect((await markPosTrainingCompleted()).completedModules).toEqual([...ids.slice(1), ids[0]]);
    expect(await hasCompletedPosTraining()).toBe(true);
  });
});
