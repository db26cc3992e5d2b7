import { labelled } from '../../i18n/labelled';
import type { PastLine } from '../../shared/dishes';
import { toCents } from '../../shared/formatters';
import { readNumber } from '../../shared/numbers';
import { type OrderOption, readStoredModifiers } from '../../shared/orderOptions';
import { formatVariationFullName, getVariationDisplayLabel, isVariableItem } from '../../shared/variations';
import type { ToppingSelection } from '../../store/cart/types';
import { toppingOptionId } from './toppingOptions';
import type { MenuVariation, ProductContextValue } from './types';

type TodaysMenu = Pick<
  ProductContextValue,
  'products' | 'findParentForVariation' | 'getModifiersForProduct' | 'getToppingById'
>;

function findDish({ productId, item_id: itemId }: PastLine, menu: TodaysMenu): MenuVariation | undefined {
  const id = readNumber(productId ?? itemId);
  const parent = menu.findParentForVariation(id);
  const variation = parent?.variations.find((each) => each.id === id);
  if (!parent || !variation) return menu.products.find((dish) => dish.id === id && !isVariableItem(dish));
  const name = formatVariationFullName(parent.name, getVariationDisplayLabel(variation, parent.name));
  return { ...variation, name };
}

/** As the menu's own dialog notes a choice, so that one more of the same dish joins the line. */
function findOption(
  option: OrderOption,
  dish: MenuVariation,
  menu: TodaysMenu,
): ToppingSelection | undefined {
  const { group_id: groupId, quantity } = option;
  const found = menu
    .getModifiersForProduct(dish)
    .filter((group) => groupId == null || String(group.id) === String(groupId))
    .map((group) => menu.getToppingById(toppingOptionId(group, option, 0)))
    .find((entry) => entry !== null);
  return found && quantity > 1 ? { ...found, quantity } : found?.id;
}

/** What a past order would be today: at the prices of the menu, and without what that no longer has. */
export function toTodaysOrder(items: readonly PastLine[], menu: TodaysMenu) {
  const missing: string[] = [];
  const lines = items.flatMap((line): PastLine[] => {
    const dish = findDish(line, menu);
    if (!dish) {
      missing.push(line.name ?? '');
      return [];
    }
    const { name, price, image_url: image } = dish;
    const modifiers = readStoredModifiers(line.modifiers).flatMap((option) => {
      const found = findOption(option, dish, menu);
      if (!found) missing.push(labelled(name, option.name));
      return found ?? [];
    });
    return [
      {
        ...line,
        name,
        modifiers,
        price: null,
        item: { name, price: toCents(price), imgs: image ? [image] : null },
      },
    ];
  });
  return { lines, missing };
}
