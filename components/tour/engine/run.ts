/*
 * Describes a training run as plain data, with functions that take a run and return the next one
 * without changing the one they were given. A run begins with startRun, moves with atStep,
 * backFrom and atModule, and finishes with celebrate or close. Whoever holds the run must store
 * the returned value.
 */
import { getFirstStepIndexForModule, getModuleById, type TourMode } from '../catalogue';
import type { EnrichedStep } from '../catalogue/types';

/** Where somebody is in the training. */
export interface TourRun {
  isOpen: boolean;
  mode: TourMode;
  activeModuleId: string | null;
  stepIndex: number;
  showCelebration: boolean;
  celebrationScope: TourMode;
  celebrationModuleId: string | null;
  liveActionDone: boolean;
}

export const NOT_STARTED: TourRun = {
  isOpen: false,
  mode: 'full',
  activeModuleId: null,
  stepIndex: 0,
  showCelebration: false,
  celebrationScope: 'full',
  celebrationModuleId: null,
  liveActionDone: false,
};

/** The whole training, unless a module is named. */
export function startRun(moduleId: string | null): TourRun {
  const module = getModuleById(moduleId);
  if (!module) return { ...NOT_STARTED, isOpen: true };
  return {
    ...NOT_STARTED,
    isOpen: true,
    mode: 'module',
    activeModuleId: module.id,
    celebrationScope: 'module',
    celebrationModuleId: module.id,
  };
}

/**
 * The index is taken as it is, so the caller keeps it within the steps. Clearing liveActionDone
 * makes the new step wait for its own tap.
 */
export const atStep = (run: TourRun, stepIndex: number): TourRun => ({
  ...run,
  stepIndex,
  showCelebration: false,
  liveActionDone: false,
});

/**
 * celebrate leaves stepIndex alone, so going back from the celebration shows the last step again.
 * On step 0 the index stays 0.
 */
export function backFrom(run: TourRun): TourRun {
  if (!run.isOpen) return run;
  return run.showCelebration
    ? { ...run, showCelebration: false }
    : atStep(run, Math.max(0, run.stepIndex - 1));
}

/**
 * A module run starts the other module at index 0; a full run moves within the given list, and a
 * negative search result becomes 0.
 */
export function atModule(run: TourRun, steps: readonly EnrichedStep[], moduleId: string): TourRun {
  if (run.mode === 'module') return { ...atStep(run, 0), activeModuleId: moduleId };
  return atStep(run, Math.max(0, getFirstStepIndexForModule(steps, moduleId)));
}

export const celebrate = (run: TourRun, lastStep: EnrichedStep): TourRun => ({
  ...run,
  showCelebration: true,
  celebrationScope: run.mode,
  celebrationModuleId: run.mode === 'module' ? lastStep.moduleId : null,
  liveActionDone: false,
});

export const close = (run: TourRun): TourRun => ({
  ...run,
  isOpen: false,
  showCelebration: false,
  liveActionDone: false,
});
