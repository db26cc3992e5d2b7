/*
 * Keeps the record of completed training modules in storage. What is read and what is saved both
 * pass through normalizeProgress, so callers get known module ids without repeats even when the
 * stored text is damaged. Marking a module means loading, adding with withCompleted, which stores
 * nothing itself, and saving the result. A failed read counts as no progress.
 */
import { isRecord } from '../../../app/shared/fields';
import { storage } from '../../../platform/storage';
import { POS_TRAINING_MODULES } from '../catalogue/modules';

export const POS_TRAINING_STORAGE_KEY = '@zorvanik_pos_training_progress_v2';
const LEGACY_TOUR_COMPLETED_KEY = '@zorvanik_pos_tour_completed_v1';

export interface TrainingProgress {
  /** In the order in which they were completed. */
  completedModules: readonly string[];
  lastCompletedAt: string | null;
}

export const NO_PROGRESS: TrainingProgress = { completedModules: [], lastCompletedAt: null };

const MODULE_IDS = POS_TRAINING_MODULES.map(({ id }) => id);

/**
 * A Set keeps the first place of a repeated id, so the order of completion survives. With "a" and
 * "b" in the catalogue, ["b", "x", "b", "a"] becomes ["b", "a"].
 */
const knownIds = (ids: readonly unknown[]) => [
  ...new Set(ids.filter((id): id is string => typeof id === 'string' && MODULE_IDS.includes(id))),
];

function normalizeProgress(raw: unknown): TrainingProgress {
  if (!isRecord(raw)) return NO_PROGRESS;
  const { completedModules, lastCompletedAt } = raw;
  return {
    completedModules: Array.isArray(completedModules) ? knownIds(completedModules) : [],
    lastCompletedAt: typeof lastCompletedAt === 'string' && lastCompletedAt ? lastCompletedAt : null,
  };
}

/**
 * A module completed again keeps its earlier place in the list, while lastCompletedAt still moves
 * to now.
 */
export const withCompleted = (
  { completedModules }: TrainingProgress,
  moduleIds: readonly string[],
): TrainingProgress => ({
  completedModules: knownIds([...completedModules, ...moduleIds]),
  lastCompletedAt: new Date().toISOString(),
});

export async function loadTrainingProgress(): Promise<TrainingProgress> {
  try {
    // A missing entry is read as the text "null", which parses without throwing; broken JSON lands
    // in the catch.
    return normalizeProgress(JSON.parse((await storage.getItem(POS_TRAINING_STORAGE_KEY)) || 'null'));
  } catch {
    return NO_PROGRESS;
  }
}

export async function saveTrainingProgress(progress: TrainingProgress): Promise<TrainingProgress> {
  const clean = normalizeProgress(progress);
  // A rejected write is swallowed, so the caller gets the new progress even if it was not stored.
  await storage.setItem(POS_TRAINING_STORAGE_KEY, JSON.stringify(clean)).catch(() => undefined);
  return clean;
}

export async function resetPosTrainingProgress(): Promise<void> {
  try {
    await storage.removeItem(POS_TRAINING_STORAGE_KEY);
    await storage.removeItem(LEGACY_TOUR_COMPLETED_KEY);
  } catch {
    // Training progress is worth no error message.
  }
}

/**
 * Marks one module, or all of them when none is named.
 *
 * @public For other programs; nothing here uses it.
 */
export async function markPosTrainingCompleted(moduleId: string | null = null): Promise<TrainingProgress> {
  return saveTrainingProgress(
    withCompleted(await loadTrainingProgress(), moduleId ? [moduleId] : MODULE_IDS),
  );
}

/** @public For other programs; nothing here uses it. */
export async function hasCompletedPosTraining(): Promise<boolean> {
  // Loaded ids are distinct and known, so comparing the counts is enough.
  return (await loadTrainingProgress()).completedModules.length >= MODULE_IDS.length;
}
