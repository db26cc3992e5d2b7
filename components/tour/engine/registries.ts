import type { EnrichedStep } from '../catalogue/types';
import type { ScreenHook, ViewHandle } from './types';

/** The marked elements on screen. Of two with one id the later counts. */
export class TargetRegistry {
  readonly views = new Map<string, ViewHandle>();

  add = (id: string, view: ViewHandle): void => {
    if (id) this.views.set(id, view);
  };

  remove = (id: string, view?: ViewHandle): void => {
    if (!view || this.views.get(id) === view) this.views.delete(id);
  };
}

/** What screens do before one of their elements is looked for. */
export class ScreenHookRegistry {
  private readonly hooks = new Map<string, Set<ScreenHook>>();

  add = (route: string, hook: ScreenHook): (() => void) => {
    if (!route) return () => {};
    const ofRoute = this.hooks.get(route) ?? new Set();
    this.hooks.set(route, ofRoute.add(hook));
    return () => {
      ofRoute.delete(hook);
    };
  };

  /** False when the step's screen has not registered any hook yet. */
  run(step: EnrichedStep): boolean {
    const hooks = this.hooks.get(step.route);
    if (!step.beforeEnter || !hooks?.size) return false;
    for (const hook of hooks) {
      try {
        hook(step.beforeEnter, step);
      } catch {
        // The tour goes on without this screen's help.
      }
    }
    return true;
  }
}
