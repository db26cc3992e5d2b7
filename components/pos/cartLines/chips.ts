import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { type NumberLike, readNumber } from '../../../app/shared/numbers';
import type { CartLine, ToppingLookup, ToppingSelection } from '../../../app/store/cart/types';

export type FormatPrice = (dollars: NumberLike) => string;

interface ChipTexts {
  getToppingById?: ToppingLookup | null;
  formatPrice: FormatPrice;
  t: I18nContextValue['t'];
}

const COLLAPSED_CHIPS = 4;

/** Under which the cart remembers that a line shows all of its chips. */
export const chipKeyOf = ({ id, product }: CartLine): string => id || String(product.id ?? 'item');

function chipText(topping: ToppingSelection, { getToppingById, formatPrice, t }: ChipTexts): string | null {
  // The menu may have lost an option that an old order still names.
  const option = typeof topping === 'string' ? getToppingById?.(topping) : topping;
  if (!option) return null;
  const price = readNumber(option.price ?? 0);
  return `+ ${option.name || t('common.modifier')}${price > 0 ? ` (+$${formatPrice(price)})` : ''}`;
}

/** The options of a line as texts, and how many of them wait behind "more". */
export function chipsOf(line: CartLine, isExpanded: boolean, texts: ChipTexts) {
  const chips = line.toppings.map((topping) => chipText(topping, texts)).filter((text) => text !== null);
  return {
    shown: isExpanded ? chips : chips.slice(0, COLLAPSED_CHIPS),
    surplus: Math.max(0, chips.length - COLLAPSED_CHIPS),
  };
}
