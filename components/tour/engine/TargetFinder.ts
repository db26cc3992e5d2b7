import type { EnrichedStep } from '../catalogue/types';
import { resolveStepTarget, type MeasuredTarget } from './measure';
import { ScreenHookRegistry, TargetRegistry } from './registries';
import { followTarget } from './search';
import { showTab } from './showTab';
import type { ViewHandle } from './types';

/** Brings a step's screen up and finds the element that the step is about. */
export class TargetFinder {
  readonly targets = new TargetRegistry();
  readonly screenHooks = new ScreenHookRegistry();
  readonly overlayRoot: ViewHandle = { current: null };
  private step: EnrichedStep | null = null;
  private currentTab = '';
  private endSearch = () => {};

  constructor(private readonly onResult: (target: MeasuredTarget | null) => void) {}

  /** Also to be called at every change of tab: whoever wanders off during a step is brought back. */
  look(step: EnrichedStep | null, currentTab: string): void {
    this.step = step;
    this.currentTab = currentTab;
    this.lookAgain();
  }

  lookAgain(): void {
    const { step, currentTab } = this;
    this.stop();
    if (!step) return;
    const isOnRoute = step.route === currentTab;
    if (!isOnRoute) {
      this.onResult(null);
      showTab(step.route);
    }
    this.endSearch = followTarget({
      isOnRoute,
      prepareScreen: step.beforeEnter && (() => this.screenHooks.run(step)),
      measure: () => resolveStepTarget(step, this.targets.views, this.overlayRoot),
      isWanted: ({ id }) => id === step.targets[0],
      onResult: this.onResult,
    });
  }

  stop(): void {
    this.endSearch();
  }
}
