import { beforeEach, expect, it, vi } from 'vitest';
import { resetCurrentTenantScope } from '../../utils/authStorage';
import { answerWith, refusal, sent, sentTo } from '../testing';
import { fetchLocationMenuBundle } from './bundle';
import { fetchItemsWithRelations, fetchMenuByLocationId } from './tables';

vi.mock('../../services/supabase/client', async () => (await import('../testing')).recordingClient);

beforeEach(() => {
  answerWith(() => []);
  resetCurrentTenantScope();
});

it.each([
  [() => refusal('PGRST202', 404), null],
  [() => 'soon', null],
  [() => ({}), {}],
])('reads the menu in one call, or leaves it to the tables: %o', async (answer, bundle) => {
  answerWith(answer);
  expect(await fetchLocationMenuBundle(3)).toEqual(bundle);
});

it('does not take a refused menu for a missing procedure', async () => {
  answerWith(() => refusal('42501', 403));
  await expect(fetchLocationMenuBundle(3)).rejects.toMatchObject({ code: '42501' });
  answerWith(() => []);
  await expect(fetchLocationMenuBundle()).rejects.toThrow('Missing locationId for menu lookup.');
  expect(sent).toHaveLength(0);
});

it('answers a location without a menu with an empty one', async () => {
  answerWith(() => [{ menu_id: null }]);
  expect(await fetchMenuByLocationId('3')).toEqual({ id: null, name: 'No Menu', itemIds: [] });
  expect(sent).toHaveLength(1);
});

it('reads the variations of variable items whatever the fulfillment type', async () => {
  answerWith(({ target, filters }) => {
    if (target !== 'items') return [];
    return filters.parent === 'is.null'
      ? [
          { id: 1, type: 'Variable' },
          { id: 2, type: 'single' },
        ]
      : [{ id: 5 }];
  });
  const { variationItems } = await fetchItemsWithRelations([1, 2], 'delivery');
  expect(variationItems).toEqual([{ id: 5 }]);
  const [base, variations] = sentTo('items');
  expect(base.filters.fulfillment_types).toBe('cs.{delivery}');
  expect(variations.filters).toMatchObject({ parent: 'in.(1)', isActive: 'eq.true' });
  expect(variations.filters).not.toHaveProperty('fulfillment_types');
  expect(sentTo('item_modifiers')[0].filters.item_id).toBe('in.(1,2,5)');
});
