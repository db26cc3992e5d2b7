import { type Ref, useEffect, useRef } from 'react';
import { Keyboard, ScrollView, StyleSheet, Text, type View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { getVariationGroupHeading } from '../../app/shared/variations';
import { useCartStore } from '../../app/store/cart/store';
import { Colors, FontSizes, Spacing } from '../theme';
import { AboveKeyboard } from '../ui/AboveKeyboard';
import { AppModal } from '../ui/AppModal';
import { EmptyState } from '../ui/EmptyState';
import { GroupSection } from './modifiers/GroupSection';
import { LineFooter } from './modifiers/LineFooter';
import { LineHeader } from './modifiers/LineHeader';
import { WIDEST_DIALOG } from './modifiers/TileGrid';
import { type LineChoiceControl, type LineSource, useLineChoice } from './modifiers/useLineChoice';
import { VariationSection } from './modifiers/VariationSection';

/** @public Named here for other programs. */
export { ModifierOption } from './modifiers/ModifierOption';
/** @public Named here for other programs. */
export { isToppingEntryInGroup, normalizeToppingSelectionsForGroups } from './modifiers/selection';

interface ToppingModalProps extends Omit<LineSource, 'product'> {
  visible: boolean;
  product: LineSource['product'] | null;
  onClose: () => void;
}

/** Builds one cart line, or changes the one that is being edited. */
export default function ToppingModal({ visible, product, modifierGroups, onClose }: ToppingModalProps) {
  const editedLineId = useCartStore((state) => state.editingCartItemId);
  if (!visible || !product) return null;
  return (
    <AppModal visible onRequestClose={onClose} width={WIDEST_DIALOG} cardStyle={styles.card}>
      <LineDialog
        key={`${product.id}:${editedLineId}`}
        product={product}
        modifierGroups={modifierGroups}
        onClose={onClose}
      />
    </AppModal>
  );
}

function LineDialog({ onClose, ...source }: LineSource & { onClose: () => void }) {
  const { product } = source;
  const line = useLineChoice(source, onClose);
  const heading = getVariationGroupHeading(product);
  const list = useRef<ScrollView>(null);
  const faultyGroup = useRef<View>(null);
  const { fault } = line.choice;
  useEffect(() => {
    if (!fault) return;
    // On small tablets it leaves the groups no room.
    Keyboard.dismiss();
    faultyGroup.current?.measure((_left, top) => list.current?.scrollTo({ y: top, animated: true }));
  }, [fault]);
  return (
    <AboveKeyboard style={styles.fill}>
      <LineHeader product={product} variation={line.variation} onClose={onClose} />
      <ScrollView
        ref={list}
        keyboardShouldPersistTaps="handled"
        style={styles.fill}
        contentContainerStyle={styles.body}
      >
        {product.description ? <Text style={styles.description}>{product.description}</Text> : null}
        {line.isVariable ? (
          <VariationSection product={product} chosen={line.variation} onChoose={line.chooseVariation} />
        ) : null}
        <Groups heading={heading} line={line} faultyGroup={faultyGroup} />
      </ScrollView>
      <LineFooter heading={heading} line={line} onClose={onClose} />
    </AboveKeyboard>
  );
}

interface GroupsProps {
  heading: string;
  line: LineChoiceControl;
  faultyGroup: Ref<View>;
}

function Groups({ heading, line, faultyGroup }: GroupsProps) {
  const { t } = useI18n();
  const { choice, groups, isBlocked, isExpanded, toggleGroup, toggle } = line;
  if (isBlocked) {
    return (
      <EmptyState
        icon="hand-left-outline"
        title={t('pos.modifiers.selectVariationFirstTitle', { label: heading })}
        text={t('pos.modifiers.selectVariationFirstSubtitle', { label: heading.toLowerCase() })}
      />
    );
  }
  if (groups.length === 0) {
    return (
      <EmptyState
        icon="options-outline"
        title={t('pos.modifiers.emptyTitle')}
        text={t('pos.modifiers.emptySubtitle')}
      />
    );
  }
  return groups.map((group) => (
    <GroupSection
      key={group.id}
      ref={group.id === choice.fault?.groupId ? faultyGroup : null}
      group={group}
      selection={choice.selection}
      isExpanded={isExpanded(group)}
      error={choice.errors[group.id]}
      onToggleGroup={toggleGroup}
      onToggleOption={toggle}
    />
  ));
}

const styles = StyleSheet.create({
  // Always as high as the screen, so that the buttons stay where the hand expects them.
  card: { height: '100%' },
  fill: { flex: 1 },
  body: { flexGrow: 1, gap: Spacing.sm + 2, padding: Spacing.md },
  description: { fontSize: FontSizes.sm, color: Colors.gray600 },
});
