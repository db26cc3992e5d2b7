/*
 * Checks the catalogue's data as a whole, since its text keys, widget ids and positions are plain
 * values that can drift apart from the dictionary and the widget list.
 */
import { describe, expect, it } from 'vitest';
import en from '../../../locales/en/tour';
import { getFirstStepIndexForModule, getStepsForMode } from './index';
import { POS_TRAINING_MODULES } from './modules';
import { INTERACTIVE_IDS } from './types';

const allSteps = getStepsForMode();

/**
 * Lists the dotted path of each string in a nested object: { a: { b: 'x' } } under 'tour.steps'
 * gives 'tour.steps.a.b'.
 */
function textPaths(node: object, path: string): string[] {
  return Object.entries(node).flatMap(([name, child]) =>
    typeof child === 'string' ? [`${path}.${name}`] : textPaths(child, `${path}.${name}`),
  );
}

describe('training catalogue', () => {
  it('uses every lesson text of the dictionary once, and no other', () => {
    const used = [
      ...POS_TRAINING_MODULES.flatMap((m) => [m.titleKey, m.shortTitleKey, m.descriptionKey, m.durationKey]),
      ...allSteps.flatMap((s) => [
        s.badgeKey,
        s.titleKey,
        s.contentKey,
        ...(s.actionPromptKey ? [s.actionPromptKey] : []),
        ...s.highlightKeys,
      ]),
    ];
    const written = [...textPaths(en.modules, 'tour.modules'), ...textPaths(en.steps, 'tour.steps')];
    // Sorting evens out the order but keeps duplicates, so a key used twice fails just like a
    // missing or unused one.
    expect(used.toSorted()).toEqual(written.toSorted());
  });

  it('has one step for each practice widget', () => {
    expect(allSteps.flatMap((step) => step.interactiveId ?? []).toSorted()).toEqual(
      INTERACTIVE_IDS.toSorted(),
    );
  });

  it('runs one module on its own and everything when no module is named', () => {
    expect(getStepsForMode('module', 'dispatch').map((s) => [s.moduleIndex, s.stepInModuleIndex])).toEqual([
      [4, 0],
      [4, 1],
      [4, 2],
      [4, 3],
    ]);
    expect(allSteps).toHaveLength(20);
    expect(getStepsForMode('module', 'no such module')).toEqual(allSteps);
    expect(getStepsForMode('full', 'dispatch')).toEqual(allSteps);
    // Running sums of the module lengths 4, 3, 4, 2, 4 and 3: a step added to one module shifts
    // the start of each later one.
    expect(POS_TRAINING_MODULES.map(({ id }) => getFirstStepIndexForModule(allSteps, id))).toEqual([
      0, 4, 7, 11, 13, 17,
    ]);
  });
});
