import type { TabName } from '../../shell/tabs';
import type { IconName } from '../../ui/Button';

/** The practice widgets, each used by one step. */
export const INTERACTIVE_IDS = [
  'split-payment',
  'update-rules-quiz',
  'cancel-refund-outcomes',
  'dispatch-kitchen-gate',
  'close-shift-guards',
] as const;

export type InteractiveId = (typeof INTERACTIVE_IDS)[number];

/** What a tab's screen does before the step's target is measured. */
export interface BeforeEnter {
  reportSection?: 'sales' | 'drivers' | 'audit';
  scrollTo?: string;
}

export interface TourStep {
  id: string;
  moduleId: string;
  route: TabName;
  /** Marked elements in order of preference; the first one on screen is highlighted. */
  targets: readonly string[];
  stepType: 'spotlight' | 'action' | 'simulator' | 'quiz';
  allowTargetInteraction?: true;
  /** The step is done once a marked element reports this. */
  waitForEvent?: string;
  interactiveId?: InteractiveId;
  beforeEnter?: BeforeEnter;
  icon: IconName;
  badgeKey: string;
  titleKey: string;
  contentKey: string;
  actionPromptKey?: string;
  highlightKeys: readonly string[];
}

export interface TrainingModule {
  id: string;
  icon: IconName;
  /** Always #RRGGBB: users append two digits for a translucent tint. */
  accentColor: string;
  route: TabName;
  titleKey: string;
  shortTitleKey: string;
  descriptionKey: string;
  durationKey: string;
  steps: readonly TourStep[];
}

/** A step that also knows its place in the training. */
export interface EnrichedStep extends TourStep {
  moduleAccentColor: string;
  moduleTitleKey: string;
  moduleShortTitleKey: string;
  moduleIcon: IconName;
  moduleIndex: number;
  stepInModuleIndex: number;
  moduleStepCount: number;
}
