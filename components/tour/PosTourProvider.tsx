/*
 * Keeps the tour's run, progress and measured target as React state and lends the setters to one
 * TourEngine, which makes the changes. Each render derives the steps and the current step from the
 * run, then effects hand them back to the engine and have its finder look for the element.
 * Children receive the actions and the state through two contexts.
 */
import { useEffect, useLayoutEffect, useMemo, useState, type ReactNode } from 'react';
import { useCurrentTab } from '../shell/useCurrentTab';
import { getStepsForMode } from './catalogue';
import { TourActionsContext, TourStateContext } from './engine/context';
import type { MeasuredTarget } from './engine/measure';
import { NO_PROGRESS } from './engine/progress';
import { NOT_STARTED } from './engine/run';
import { TourEngine } from './engine/TourEngine';

/** @public Named here for other programs. */
export { usePosTour, usePosTourScreenHook } from './engine/context';
export * from './engine/progress';

/** Runs the training inside the tab shell: which step it is on, and where that step's element stands. */
export function PosTourProvider({ children }: { children: ReactNode }) {
  const [run, setRun] = useState(NOT_STARTED);
  const [progress, setProgress] = useState(NO_PROGRESS);
  const [target, setTarget] = useState<MeasuredTarget | null>(null);
  // The lazy initializer keeps one engine for as long as the provider is mounted, so
  // engine.actions stays the same object and its readers are not drawn again.
  const [engine] = useState(() => new TourEngine({ setRun, setProgress, setTarget }));
  const currentTab = useCurrentTab();

  const steps = useMemo(() => getStepsForMode(run.mode, run.activeModuleId), [run.mode, run.activeModuleId]);
  const currentStep = run.isOpen && !run.showCelebration ? steps[run.stepIndex] : null;

  // A layout effect runs before the passive effects below, so the engine already knows the new run
  // when the search starts.
  useLayoutEffect(() => engine.noteDrawn(run, steps), [engine, run, steps]);
  useEffect(() => engine.mount(), [engine]);
  useEffect(() => engine.finder.look(currentStep, currentTab), [engine, currentStep, currentTab]);

  const state = useMemo(
    () => ({
      ...run,
      ...progress,
      steps,
      currentStep,
      targetRect: target?.rect ?? null,
      activeTargetId: target?.id ?? null,
    }),
    [run, progress, steps, currentStep, target],
  );
  return (
    <TourActionsContext.Provider value={engine.actions}>
      <TourStateContext.Provider value={state}>{children}</TourStateContext.Provider>
    </TourActionsContext.Provider>
  );
}
