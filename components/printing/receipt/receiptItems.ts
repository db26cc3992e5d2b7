import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { at, firstText, isRecord } from '../../../app/shared/fields';
import { formatCents } from '../../../app/shared/formatters';
import { readNumber, readWhole } from '../../../app/shared/numbers';

export interface ReceiptItem {
  key: string;
  /** "2x Lemonade" */
  title: string;
  amount: string;
  /** The options and the note, a line each. */
  details: string[];
}

interface ModifierLine {
  name: string;
  priceCents: number;
}

/** Orders from elsewhere list options as "1* Extra cheese". */
const unpriced = (text: string): ModifierLine => ({ name: text.replace(/^1\*/, '').trim(), priceCents: 0 });

const priced = (modifier: unknown, fallbackName = ''): ModifierLine => ({
  name: firstText(at(modifier, 'name'), at(modifier, 'title')) || fallbackName,
  priceCents: readWhole(at(modifier, 'price_cents') ?? at(modifier, 'price') ?? 0),
});

/** The chosen options without their groups. */
function flattenModifiers(modifiers: unknown, fallbackName: string): ModifierLine[] {
  if (!Array.isArray(modifiers)) return [];
  const lines = modifiers.flatMap((entry: unknown) => {
    const members = at(entry, 'items');
    const isGroup = Array.isArray(members) && members.length > 0;
    return (isGroup ? members : [entry])
      .filter((modifier: unknown) => modifier != null)
      .map((modifier: unknown) =>
        typeof modifier === 'string' ? unpriced(modifier) : priced(modifier, isGroup ? fallbackName : ''),
      );
  });
  return lines.filter(({ name }) => name);
}

export function describeItems(items: unknown, t: I18nContextValue['t']): ReceiptItem[] {
  if (!Array.isArray(items)) return [];
  return items.filter(isRecord).map((item, index) => {
    const quantity = readNumber(item.quantity) || 1;
    const note = firstText(item.notes, item.instructions, item.comment);
    const options = flattenModifiers(item.modifiers, t('common.modifier')).map(({ name, priceCents }) =>
      priceCents > 0 ? `+ ${name} (+${formatCents(priceCents)})` : `+ ${name}`,
    );
    return {
      key: `${firstText(item.id)}:${index}`,
      title: `${quantity}x ${firstText(item.name) || t('common.unknownItem')}`,
      amount: formatCents(readWhole(item.total ?? readNumber(item.price ?? 0) * quantity)),
      details: note ? [...options, `${t('orders.receipt.noteLabel')} ${note}`] : options,
    };
  });
}
