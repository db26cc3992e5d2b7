import type { MenuProduct } from '../../../app/context/products/types';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { formatCents, toCents } from '../../../app/shared/formatters';
import type { NumberLike } from '../../../app/shared/numbers';
import { isVariableItem } from '../../../app/shared/variations';

export const formatDollars = (dollars: NumberLike, symbol = '$') => formatCents(toCents(dollars), symbol);

export const isSoldInVariations = (product: MenuProduct) =>
  isVariableItem(product) && product.variations.length > 0;

/** "$8.50", or "From $8.50" where it depends on the variation. */
export const priceText = (product: MenuProduct, t: I18nContextValue['t']) =>
  isSoldInVariations(product) && product.has_price_range
    ? t('pos.product.fromPrice', { price: formatDollars(product.price, '') })
    : formatDollars(product.price);
