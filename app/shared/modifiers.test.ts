import { describe, expect, it } from 'vitest';
import { validateModifierSelection } from './modifiers';

const size = {
  id: 12,
  name: 'Size',
  type: 'single',
  required: true,
  items: [{ id: 7, name: 'Large' }, { id: 8 }],
};
const sauces = {
  modifiers: {
    id: 'S',
    name: 'Sauces',
    limit: '3',
    items: '[{"name":"Ketchup","price":50},{"name":"Mayo"}]',
  },
};
const groups = [size, sauces];

describe('selected options', () => {
  it('needs none where nothing is offered', () => {
    expect(validateModifierSelection()).toEqual({
      valid: true,
      errors: [],
      missing: [],
      exceeded: [],
      invalid: [],
      missingGroup: null,
      resolvedByGroup: {},
    });
    expect(validateModifierSelection([], ['Ketchup', { name: 'Mayo' }]).valid).toBe(true);
  });

  it.each<[string, unknown]>([
    ['texts with a group', ['12_ LARGE', 'S-ketchup', '']],
    ['bare texts', ['large', 'Ketchup']],
    [
      'records',
      [
        { group_id: 12, id: '7' },
        { modifier_id: 'S', label: 'ketchup' },
      ],
    ],
    ['records without a group', [{ id: 7 }, { name: 'Ketchup' }]],
    ['lists for groups', { 12: ['Large'], S: { name: 'Ketchup' }, other: [] }],
  ])('are found as %s', (_, selections) => {
    const { valid, resolvedByGroup } = validateModifierSelection(groups, selections);
    expect(valid).toBe(true);
    expect(resolvedByGroup[12]).toMatchObject([{ id: 7, name: 'Large', quantity: 1 }]);
    expect(resolvedByGroup.S).toEqual([{ name: 'Ketchup', price: 50, quantity: 1, group_id: 'S' }]);
  });

  it('are found by their place when they have no name', () => {
    for (const selections of [['12_1'], { 12: '12_1' }]) {
      expect(validateModifierSelection(groups, selections).resolvedByGroup[12]).toEqual([
        { id: 8, quantity: 1, group_id: 12 },
      ]);
    }
  });

  it.each<[unknown, string, string]>([
    [
      ['12_Large', '12_Huge'],
      'option_not_in_group',
      'Option "Huge" does not belong to modifier group "Size".',
    ],
    [['12_Large', 'Well-done'], 'unknown_group', 'Modifier group "Well" is not linked to this item.'],
    [['12_Large', 'Huge'], 'option_not_found', 'Modifier "Huge" is not valid for this item.'],
    [['12_Large', { group_id: 12, id: 9 }], 'option_not_in_group', 'Option "9" does not belong to "Size".'],
    [['12_Large', { group_id: 9, id: 9 }], 'unknown_group', 'Modifier group "9" is not linked to this item.'],
    [['12_Large', { name: 'Huge' }], 'option_not_found', 'Modifier "Huge" is not valid for this item.'],
    [{ 12: ['Large', 'Huge'] }, 'option_not_in_group', 'Option does not belong to modifier group "Size".'],
    [{ 12: 'Large', 9: ['a', 'b'] }, 'unknown_group', 'Modifier group "9" is not linked to this item.'],
  ])('%j are rejected as %s', (selections, reason, error) => {
    const validation = validateModifierSelection(groups, selections);
    expect(validation.valid).toBe(false);
    expect(validation.errors).toEqual([error]);
    expect(validation.invalid).toMatchObject([{ reason }]);
  });

  it('are rejected in a group whose options are unreadable', () => {
    const { invalid } = validateModifierSelection([{ id: 1, items: '[{' }], ['1_Large']);
    expect(invalid).toEqual([{ groupId: '1', selection: '1_Large', reason: 'option_not_in_group' }]);
  });
});

describe('the rules of a group', () => {
  it('ask for what is required', () => {
    const validation = validateModifierSelection([size, { ...sauces.modifiers, min: '2' }], ['S_Mayo']);
    expect(validation.missing).toEqual([
      { groupId: 12, name: 'Size', required: 1, selected: 0 },
      { groupId: 'S', name: 'Sauces', required: 2, selected: 1 },
    ]);
    expect(validation.missingGroup).toBe(validation.missing[0]);
    expect(validation.errors).toEqual([
      'Size requires at least 1 selection(s).',
      'Sauces requires at least 2 selection(s).',
    ]);
  });

  it('limit the sum of quantities', () => {
    const selections = [
      '12_Large',
      '12_Large',
      { name: 'Mayo', quantity: 2 },
      { name: 'Ketchup', quantity: '2' },
    ];
    const validation = validateModifierSelection(groups, selections);
    expect(validation.exceeded).toEqual([
      { groupId: 12, name: 'Size', limit: 1, selected: 2 },
      { groupId: 'S', name: 'Sauces', limit: 3, selected: 4 },
    ]);
    expect(validation.errors[1]).toBe('Sauces allows at most 3 selection(s).');
  });

  it.each(['', null, 'many', 0])('set no limit with %j', (limit) => {
    const group = { ...sauces.modifiers, limit };
    expect(validateModifierSelection([group], ['S_Mayo', 'S_Mayo', 'S_Ketchup', 'S_Ketchup']).valid).toBe(
      true,
    );
  });
});
