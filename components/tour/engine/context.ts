import { createContext, useContext, useEffect, useMemo, useRef } from 'react';
import { NOT_STARTED } from './run';
import type { PosTourActions, PosTourState, ScreenHook } from './types';

const NO_TOUR: PosTourState = {
  ...NOT_STARTED,
  steps: [],
  currentStep: null,
  completedModules: [],
  lastCompletedAt: null,
  targetRect: null,
  activeTargetId: null,
};

const doNothing = () => {};

// Marked elements and screens also work outside the tab shell, where there is no tour.
const NO_ACTIONS: PosTourActions = {
  registerTarget: doNothing,
  unregisterTarget: doNothing,
  registerScreenHook: () => doNothing,
  notifyTargetInteraction: doNothing,
  remeasureActiveTarget: doNothing,
  startFullTraining: doNothing,
  startModule: doNothing,
  nextStep: doNothing,
  prevStep: doNothing,
  goToStepIndex: doNothing,
  jumpToModule: doNothing,
  closeTour: doNothing,
  resetTrainingProgress: async () => {},
  overlayRootRef: { current: null },
  viewOf: () => null,
};

/** Apart from the state, so that the many marked elements are not drawn again at each step. */
export const TourActionsContext = createContext(NO_ACTIONS);
export const TourStateContext = createContext(NO_TOUR);

export const usePosTourActions = (): PosTourActions => useContext(TourActionsContext);

export function usePosTour(): PosTourState & PosTourActions {
  const state = useContext(TourStateContext);
  const actions = usePosTourActions();
  return useMemo(() => ({ ...state, ...actions }), [state, actions]);
}

/** Lets a screen show the right section before one of its elements is highlighted. */
export function usePosTourScreenHook(route: string, hook: ScreenHook): void {
  const { registerScreenHook } = usePosTourActions();
  const latestHook = useRef(hook);
  useEffect(() => {
    latestHook.current = hook;
  });
  useEffect(
    () => registerScreenHook(route, (instruction, step) => latestHook.current(instruction, step)),
    [registerScreenHook, route],
  );
}
