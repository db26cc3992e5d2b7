import type { RefObject } from 'react';
import type { View } from 'react-native';
import type { TourMode } from '../catalogue';
import type { BeforeEnter, EnrichedStep } from '../catalogue/types';

export interface TourRect {
  x: number;
  y: number;
  width: number;
  height: number;
}

export type ViewHandle = RefObject<View | null>;

export type ScreenHook = (instruction: BeforeEnter, step: EnrichedStep) => void;

export interface PosTourState {
  isOpen: boolean;
  mode: TourMode;
  activeModuleId: string | null;
  stepIndex: number;
  steps: readonly EnrichedStep[];
  /** None while the tour is closed or celebrates. */
  currentStep: EnrichedStep | null;
  showCelebration: boolean;
  celebrationScope: TourMode;
  celebrationModuleId: string | null;
  completedModules: readonly string[];
  lastCompletedAt: string | null;
  /** The tap that the current step waits for has come. */
  liveActionDone: boolean;
  /** Relative to the overlay's root view. */
  targetRect: TourRect | null;
  activeTargetId: string | null;
}

export interface PosTourActions {
  registerTarget: (id: string, view: ViewHandle) => void;
  unregisterTarget: (id: string, view?: ViewHandle) => void;
  /** Returns a function that removes the hook again. */
  registerScreenHook: (route: string, hook: ScreenHook) => () => void;
  notifyTargetInteraction: (eventId: string) => void;
  remeasureActiveTarget: () => void;
  startFullTraining: () => void;
  startModule: (moduleId: string) => void;
  nextStep: () => void;
  prevStep: () => void;
  goToStepIndex: (index: number) => void;
  jumpToModule: (moduleId: string) => void;
  closeTour: () => void;
  resetTrainingProgress: () => Promise<void>;
  overlayRootRef: ViewHandle;
  /** A marked element, if it is on screen. */
  viewOf: (targetId: string) => View | null;
}
