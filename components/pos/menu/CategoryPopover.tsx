import Ionicons from '@expo/vector-icons/Ionicons';
import {
  Animated,
  Modal,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
} from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Shadows, Spacing } from '../../theme';
import { TapGuard } from '../../ui/TapGuard';
import { useBottomInset } from '../../ui/useBottomInset';
import type { CategoryOption } from './categoryOptions';
import type { PopoverPlacement } from './popoverPlacement';

interface CategoryPopoverProps {
  options: CategoryOption[];
  chosen: CategoryOption;
  placement: PopoverPlacement;
  progress: Animated.Value;
  onChoose: (option: CategoryOption) => void;
  onClose: () => void;
}

const MOST_WITHOUT_SCROLL_BAR = 7;

export function CategoryPopover(props: CategoryPopoverProps) {
  const { options, chosen, placement, progress, onChoose, onClose } = props;
  const { t } = useI18n();
  const translateY = progress.interpolate({ inputRange: [0, 1], outputRange: [-6, 0] });
  const { maxHeight, ...place } = placement;
  const lowerEdge = useWindowDimensions().height - useBottomInset() - Spacing.sm;
  return (
    <Modal visible transparent statusBarTranslucent animationType="none" onRequestClose={onClose}>
      <TapGuard style={styles.layer}>
        <Pressable
          accessibilityLabel={t('pos.categories.title')}
          onPress={onClose}
          style={[StyleSheet.absoluteFill, styles.backdrop]}
        />
        <Animated.View
          style={[
            styles.card,
            place,
            { maxHeight: lowerEdge - place.top, opacity: progress, transform: [{ translateY }] },
          ]}
        >
          <View style={styles.header}>
            <Text style={styles.title}>{t('pos.categories.title').toUpperCase()}</Text>
            <Text style={styles.title}>{options.length}</Text>
          </View>
          <ScrollView
            style={{ maxHeight }}
            showsVerticalScrollIndicator={options.length > MOST_WITHOUT_SCROLL_BAR}
          >
            {options.map((option) => (
              <CategoryRow
                key={option.id}
                option={option}
                isChosen={option === chosen}
                onPress={() => onChoose(option)}
              />
            ))}
          </ScrollView>
        </Animated.View>
      </TapGuard>
    </Modal>
  );
}

interface CategoryRowProps {
  option: CategoryOption;
  isChosen: boolean;
  onPress: () => void;
}

function CategoryRow({ option, isChosen, onPress }: CategoryRowProps) {
  const color = isChosen ? Colors.primary : Colors.gray600;
  return (
    <Pressable
      accessibilityRole="button"
      aria-selected={isChosen}
      onPress={onPress}
      style={({ pressed }) => [styles.row, isChosen && styles.chosenRow, pressed && styles.pressedRow]}
    >
      <Ionicons name={option.icon ?? 'pricetag-outline'} size={20} color={color} />
      <Text numberOfLines={1} style={[styles.name, isChosen && styles.chosenName]}>
        {option.name}
      </Text>
      {option.count === undefined ? null : (
        <View style={styles.count}>
          <Text style={styles.countText}>{option.count}</Text>
        </View>
      )}
      {isChosen ? <Ionicons name="checkmark" size={20} color={color} /> : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1 },
  backdrop: { backgroundColor: 'rgba(17, 24, 39, 0.12)' },
  card: {
    ...Shadows.large,
    position: 'absolute',
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  header: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingVertical: Spacing.sm + 2,
    paddingHorizontal: Spacing.md,
    borderBottomWidth: 1,
    borderBottomColor: Colors.borderLight,
  },
  title: { fontSize: FontSizes.xs, fontWeight: '700', letterSpacing: 0.5, color: Colors.gray500 },
  row: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm + 4,
    paddingHorizontal: Spacing.md - 4,
    borderLeftWidth: 4,
    borderLeftColor: 'transparent',
  },
  chosenRow: { borderLeftColor: Colors.primary, backgroundColor: '#FEF6F6' },
  pressedRow: { backgroundColor: Colors.gray100 },
  name: { flex: 1, fontSize: FontSizes.md, color: Colors.gray800 },
  chosenName: { fontWeight: '700', color: Colors.primary },
  count: {
    minWidth: 28,
    alignItems: 'center',
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.gray100,
  },
  countText: { fontSize: FontSizes.xs, fontWeight: '600', color: Colors.gray600 },
});
