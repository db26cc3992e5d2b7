/*
 * Drives a tour from outside React's rendering. Actions change the run through setter functions,
 * the provider draws the result, and noteDrawn brings it back here, where the next action reads
 * it. Between an action and that drawing, the engine's copy of the run is therefore still the old
 * one, except where noteTap updates it itself. Progress goes the other way: the engine's copy
 * leads and React is told of it.
 */
import type { Dispatch, SetStateAction } from 'react';
import { readWhole } from '../../../app/shared/numbers';
import { playHaptic } from '../../../platform/haptics';
import { getModuleById } from '../catalogue';
import type { EnrichedStep } from '../catalogue/types';
import type { MeasuredTarget } from './measure';
import {
  loadTrainingProgress,
  NO_PROGRESS,
  resetPosTrainingProgress,
  saveTrainingProgress,
  withCompleted,
  type TrainingProgress,
} from './progress';
import { atModule, atStep, backFrom, celebrate, close, NOT_STARTED, startRun, type TourRun } from './run';
import { TargetFinder } from './TargetFinder';
import type { PosTourActions } from './types';

const LIVE_ACTION_ADVANCE_MS = 850;

interface Setters {
  setRun: Dispatch<SetStateAction<TourRun>>;
  setProgress: (progress: TrainingProgress) => void;
  setTarget: (target: MeasuredTarget | null) => void;
}

/** Moves a tour on when told to, or by itself after the tap that a step waits for. */
export class TourEngine {
  readonly finder: TargetFinder;
  // What was last drawn. The actions are made once and read this, never values from when they were made.
  private run = NOT_STARTED;
  private steps: readonly EnrichedStep[] = [];
  readonly actions: PosTourActions;
  private progress = NO_PROGRESS;
  private advanceTimer: ReturnType<typeof setTimeout> | undefined;

  /**
   * The finder has to exist first, because createActions takes its registries' methods and its
   * overlay handle directly.
   */
  constructor(private readonly set: Setters) {
    this.finder = new TargetFinder(set.setTarget);
    this.actions = this.createActions();
  }

  /** Reads the stored progress. Returns what ends the engine. */
  mount(): () => void {
    // Loading may finish after the engine has ended; its result is then dropped.
    let isMounted = true;
    const restore = async () => {
      const progress = await loadTrainingProgress();
      if (isMounted) this.keep(progress);
    };
    void restore();
    return () => {
      isMounted = false;
      clearTimeout(this.advanceTimer);
      this.finder.stop();
    };
  }

  noteDrawn(run: TourRun, steps: readonly EnrichedStep[]): void {
    this.run = run;
    this.steps = steps;
  }

  private createActions = (): PosTourActions => ({
    registerTarget: this.finder.targets.add,
    unregisterTarget: this.finder.targets.remove,
    registerScreenHook: this.finder.screenHooks.add,
    notifyTargetInteraction: (eventId) => this.noteTap(eventId),
    remeasureActiveTarget: () => this.finder.lookAgain(),
    startFullTraining: () => this.start(null),
    startModule: (moduleId) => this.start(moduleId),
    nextStep: () => this.goForward(),
    prevStep: () => this.move(backFrom),
    // Clamps to the steps last drawn: with 20 steps, a whole number of 25 becomes 19 and -3
    // becomes 0. An empty list also gives 0.
    goToStepIndex: (index) => {
      const last = Math.max(0, this.steps.length - 1);
      this.move((run) => atStep(run, Math.max(0, Math.min(readWhole(index), last))));
    },
    // An unknown id changes nothing and leaves a pending automatic step in place.
    jumpToModule: (moduleId) => {
      const { steps } = this;
      if (getModuleById(moduleId)) this.move((run) => atModule(run, steps, moduleId));
    },
    closeTour: () => {
      this.move(close);
      this.set.setTarget(null);
    },
    resetTrainingProgress: async () => {
      // Storage comes first: if clearing it fails, the progress on display stays as it was.
      await resetPosTrainingProgress();
      this.keep(NO_PROGRESS);
    },
    overlayRootRef: this.finder.overlayRoot,
    viewOf: (id) => this.finder.targets.views.get(id)?.current ?? null,
  });

  private keep(progress: TrainingProgress): void {
    this.progress = progress;
    this.set.setProgress(progress);
  }

  private complete(moduleId: string): void {
    const progress = withCompleted(this.progress, [moduleId]);
    this.keep(progress);
    void saveTrainingProgress(progress);
  }

  /** Every step taken by hand replaces the one that was about to follow by itself. */
  private move(change: (run: TourRun) => TourRun): void {
    clearTimeout(this.advanceTimer);
    this.set.setRun(change);
  }

  private start(moduleId: string | null): void {
    this.move(() => startRun(moduleId));
    this.set.setTarget(null);
  }

  private get currentStep(): EnrichedStep | undefined {
    const { run, steps } = this;
    return run.isOpen && !run.showCelebration ? steps[run.stepIndex] : undefined;
  }

  private goForward(): void {
    clearTimeout(this.advanceTimer);
    const step = this.currentStep;
    if (!step) return;
    const nextIndex = this.run.stepIndex + 1;
    const next = this.steps.at(nextIndex);
    // A module is complete when the following step belongs to another one or doesn't exist. In the
    // full training, going from index 3 to 4 completes 'orders-create'; going from 2 to 3
    // completes nothing.
    if (next?.moduleId !== step.moduleId) this.complete(step.moduleId);
    if (next) {
      // The target index is fixed beforehand, so two calls before the next drawing lead to the
      // same step instead of skipping one.
      this.move((run) => atStep(run, nextIndex));
      return;
    }
    playHaptic('success');
    this.move((run) => celebrate(run, step));
    this.set.setTarget(null);
  }

  /**
   * Reacts only to the event that the current step waits for, and once per step; an empty id is
   * ignored.
   */
  private noteTap(eventId: string): void {
    const step = this.currentStep;
    if (!eventId || this.run.liveActionDone || step?.waitForEvent !== eventId) return;
    // At once: a second tap may come before the next drawing.
    this.run = { ...this.run, liveActionDone: true };
    playHaptic('success');
    // This must come before the timer is set, since move clears whatever timer is pending.
    this.move((current) => ({ ...current, liveActionDone: true }));
    this.advanceTimer = setTimeout(() => {
      // Looked up again when the time is over, so a tour that has since closed or stands elsewhere
      // isn't pushed on.
      if (this.currentStep?.id === step.id) this.goForward();
    }, LIVE_ACTION_ADVANCE_MS);
  }
}
