/*
 * Flattens the nested modules into the list of steps that a tour walks through by index. Each step
 * is copied together with its module's look and its own position, so a reader of one step needs no
 * second lookup.
 */
import { POS_TRAINING_MODULES } from './modules';
import type { EnrichedStep, TrainingModule } from './types';

/** @public Named here for other programs. */
export { POS_TRAINING_MODULES } from './modules';
/** @public Named here for other programs. */
export { INTERACTIVE_IDS, type EnrichedStep, type TourStep, type TrainingModule } from './types';

export type TourMode = 'full' | 'module';

export const getModuleById = (id: string | null | undefined): TrainingModule | null =>
  POS_TRAINING_MODULES.find((module) => module.id === id) ?? null;

function enrichModuleSteps(module: TrainingModule, moduleIndex: number): EnrichedStep[] {
  return module.steps.map((step, stepInModuleIndex) => ({
    ...step,
    moduleId: module.id,
    moduleAccentColor: module.accentColor,
    moduleTitleKey: module.titleKey,
    moduleShortTitleKey: module.shortTitleKey,
    moduleIcon: module.icon,
    moduleIndex,
    stepInModuleIndex,
    moduleStepCount: module.steps.length,
  }));
}

/** The steps of one module, or of the whole training when none is named. */
export function getStepsForMode(mode: TourMode = 'full', moduleId: string | null = null): EnrichedStep[] {
  // An unknown id gives null here and so falls back to the whole training, as a missing one does.
  const module = mode === 'module' ? getModuleById(moduleId) : null;
  // The position in the whole catalogue is kept when a module runs alone: dispatch has moduleIndex
  // 4, not 0.
  return module
    ? enrichModuleSteps(module, POS_TRAINING_MODULES.indexOf(module))
    : POS_TRAINING_MODULES.flatMap(enrichModuleSteps);
}

/**
 * Gives -1 when the list holds no step of that module, as when another module runs alone.
 */
export const getFirstStepIndexForModule = (steps: readonly EnrichedStep[], moduleId: string): number =>
  steps.findIndex((step) => step.moduleId === moduleId);
