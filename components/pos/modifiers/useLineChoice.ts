import { useState } from 'react';
import { useProducts } from '../../../app/context/ProductContext';
import { toppingOptionId } from '../../../app/context/products/toppingOptions';
import type { MenuProduct, MenuVariation, ModifierGroup } from '../../../app/context/products/types';
import type { Id } from '../../../app/data/types';
import { useI18n } from '../../../app/i18n/I18nContext';
import { getVariationGroupHeading } from '../../../app/shared/variations';
import { useCartStore } from '../../../app/store/cart/store';
import { hideErrorToast, showToast } from '../../../app/store/toasts';
import { isSoldInVariations } from '../menu/productPrice';
import { noteBuiltLine } from './builtLine';
import { toLineProduct } from './lineProduct';
import {
  findFaults,
  findKeptOptions,
  type KeptOptions,
  limitOf,
  normalizeToppingSelectionsForGroups,
  type Selection,
  toggleOption,
  withKeptOptions,
} from './selection';

export interface LineSource {
  product: MenuProduct;
  /** The groups of a product that is not sold in variations. */
  modifierGroups?: ModifierGroup[];
}

interface LineChoice {
  variationId: Id | null;
  selection: Selection;
  /** Of the edited line, for options that nobody has tapped since. */
  keptOptions: KeptOptions;
  quantity: number;
  instructions: string;
  /** By group, where the cashier or the edited line differ from how groups start. */
  expanded: Record<string, boolean>;
  errors: Record<string, string>;
  /** The first that kept the line from being saved, anew with each try. */
  fault: { groupId: Id } | null;
}

const NO_CHOICE: LineChoice = {
  variationId: null,
  selection: [],
  keptOptions: {},
  quantity: 1,
  instructions: '',
  expanded: {},
  errors: {},
  fault: null,
};

const findVariation = ({ variations }: MenuProduct, id: Id | null) =>
  variations.find((variation) => String(variation.id) === String(id));

/** Finds the groups that apply, which for a product sold in variations are those of the chosen one. */
function useGroups({ product, modifierGroups = [] }: LineSource) {
  const { getModifiersForProduct } = useProducts();
  return (variation?: MenuVariation) =>
    isSoldInVariations(product) ? getModifiersForProduct(variation) : modifierGroups;
}

/** The first one, and all that the line can't do without: opening them by hand would cost a tap on every burger. */
const startsOpen = (group: ModifierGroup, groups: readonly ModifierGroup[]) =>
  group === groups[0] || Boolean(group.required) || (group.min ?? 0) > 0;

const hasChosen = (group: ModifierGroup, selection: Selection) =>
  group.items.some((option, index) => selection.includes(toppingOptionId(group, option, index)));

function readEditedLine(product: MenuProduct, groupsOf: ReturnType<typeof useGroups>): LineChoice {
  const { cartItems, editingCartItemId } = useCartStore.getState();
  const line = cartItems.find(({ id }) => id === editingCartItemId);
  if (!line) return NO_CHOICE;
  const variationId = isSoldInVariations(product) ? line.product.id : null;
  const groups = groupsOf(findVariation(product, variationId));
  const selection = normalizeToppingSelectionsForGroups(line.toppings, groups);
  const chosen = groups.filter((group) => hasChosen(group, selection));
  return {
    ...NO_CHOICE,
    variationId,
    selection,
    keptOptions: findKeptOptions(line.toppings, groups),
    quantity: line.quantity || 1,
    instructions: line.specialInstructions || '',
    expanded: Object.fromEntries(chosen.map(({ id }) => [id, true])),
  };
}

/** What the cashier has chosen for one cart line, and the steps that change it. */
export function useLineChoice(source: LineSource, onClose: () => void) {
  const { t } = useI18n();
  const { product } = source;
  const groupsOf = useGroups(source);
  const [choice, setChoice] = useState(() => readEditedLine(product, groupsOf));
  const change = (part: Partial<LineChoice>) => setChoice((held) => ({ ...held, ...part }));

  const isVariable = isSoldInVariations(product);
  const variation = isVariable ? findVariation(product, choice.variationId) : undefined;
  const isBlocked = isVariable && !variation;
  const groups = groupsOf(variation);
  const lineProduct = variation ? toLineProduct(product, variation) : product;
  const toppings = withKeptOptions(choice.selection, choice.keptOptions);

  const chooseVariation = ({ id }: MenuVariation) => {
    if (id !== variation?.id)
      change({ variationId: id, selection: [], keptOptions: {}, expanded: {}, errors: {} });
  };

  const isExpanded = (group: ModifierGroup) => choice.expanded[group.id] ?? startsOpen(group, groups);
  const toggleGroup = (group: ModifierGroup) =>
    change({ expanded: { ...choice.expanded, [group.id]: !isExpanded(group) } });

  const toggle = (optionId: string, group: ModifierGroup) => {
    const { [group.id]: _, ...errors } = choice.errors;
    const { [optionId]: __, ...keptOptions } = choice.keptOptions;
    const selection = toggleOption(choice.selection, optionId, group);
    change({ errors, ...(selection && { selection, keptOptions }) });
    if (selection) return;
    const limit = { count: limitOf(group), group: group.name };
    showToast(
      'error',
      t('pos.modifiers.selectionLimitTitle'),
      t('pos.modifiers.selectionLimitMessage', limit),
    );
  };

  const refuse = (reason: string) => showToast('error', t('pos.modifiers.incompleteTitle'), reason);

  const save = () => {
    if (isBlocked) {
      refuse(t('pos.modifiers.variationRequired', { label: getVariationGroupHeading(product) }));
      return;
    }
    const { missing, exceeded } = findFaults(choice.selection, choice.keptOptions, groups);
    const faults = [
      ...missing.map(({ groupId, name }) => ({
        groupId,
        text: t('pos.modifiers.optionRequired', { name: name || t('pos.modifiers.thisOption') }),
      })),
      ...exceeded.map(({ groupId, limit: max }) => ({
        groupId,
        text: t('pos.modifiers.maxAllowed', { max }),
      })),
    ];
    if (faults.length === 0) {
      useCartStore.getState().addToCart(lineProduct, toppings, choice.instructions, choice.quantity);
      noteBuiltLine();
      setChoice(NO_CHOICE);
      hideErrorToast();
      onClose();
      return;
    }
    change({
      errors: Object.fromEntries(faults.map(({ groupId, text }) => [groupId, text])),
      expanded: { ...choice.expanded, ...Object.fromEntries(faults.map(({ groupId }) => [groupId, true])) },
      fault: faults[0],
    });
    refuse(faults[0].text);
  };

  return {
    choice,
    variation,
    isVariable,
    isBlocked,
    groups,
    lineProduct,
    toppings,
    isExpanded,
    change,
    chooseVariation,
    toggleGroup,
    toggle,
    save,
  };
}

export type LineChoiceControl = ReturnType<typeof useLineChoice>;
