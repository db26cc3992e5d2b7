import { type Dispatch, memo, type SetStateAction, useCallback, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { CloseShiftOrder, CloseShiftPreview } from '../../../app/data/orders/shiftClose';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatCents, formatOrderCode } from '../../../app/shared/formatters';
import { readWhole } from '../../../app/shared/numbers';
import { formatUsDateTime } from '../../../app/utils/money';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { CheckMark } from '../../ui/CheckMark';
import { Notice } from '../../ui/Notice';
import { Tag, TAG_LOOKS } from '../Tag';
import { isOwed } from './owed';

const FIRST_LISTED = 30;

interface OrderChoiceProps {
  preview: CloseShiftPreview | null;
  chosen: ReadonlySet<number>;
  setChosen: Dispatch<SetStateAction<ReadonlySet<number>>>;
  disabled: boolean;
}

/** The orders that may be closed; none is chosen by itself. */
export function OrderChoice({ preview, chosen, setChosen, disabled }: OrderChoiceProps) {
  const { t } = useI18n();
  const [isWhole, setIsWhole] = useState(false);
  const orders = preview?.eligibleOrders ?? [];
  const settled = orders.filter((order) => !isOwed(order));
  const owedCount = orders.length - settled.length;
  const toggle = useCallback(
    (id: number) =>
      setChosen((before) => {
        const ids = new Set(before);
        if (!ids.delete(id)) ids.add(id);
        return ids;
      }),
    [setChosen],
  );
  return (
    <View style={styles.section}>
      <Text accessibilityRole="header" style={styles.title}>
        {t('reports.closeShiftModal.ordersToClose', { count: orders.length })}
      </Text>
      {preview && orders.length > 0 ? (
        <>
          <Text style={styles.details}>
            {t('reports.closeShiftModal.ordersBreakdown', {
              terminal: preview.terminalUnclosed.length,
              stale: preview.priorDayStaleOpen.length,
            })}
          </Text>
          <View style={styles.bar}>
            <Text style={styles.count}>
              {t('reports.closeShiftModal.selectedOf', { selected: chosen.size, total: orders.length })}
            </Text>
            <Button
              size="small"
              look="outline"
              label={t('common.selectAll')}
              disabled={disabled || settled.every(({ id }) => chosen.has(id))}
              onPress={() => setChosen(new Set([...chosen, ...settled.map(({ id }) => id)]))}
            />
            <Button
              size="small"
              look="ghost"
              label={t('common.clear')}
              disabled={disabled || chosen.size === 0}
              onPress={() => setChosen(new Set())}
            />
          </View>
          {owedCount > 0 ? (
            <Notice
              tone="warning"
              text={t('report.unpaidLeftOut', { count: owedCount, selectAll: t('common.selectAll') })}
            />
          ) : null}
          {(isWhole ? orders : orders.slice(0, FIRST_LISTED)).map((order) => (
            <OrderRow
              key={order.id}
              order={order}
              isChosen={chosen.has(order.id)}
              disabled={disabled}
              onToggle={toggle}
            />
          ))}
          {orders.length > FIRST_LISTED ? (
            <Button
              size="small"
              look="ghost"
              icon={isWhole ? 'chevron-up' : 'chevron-down'}
              label={
                isWhole
                  ? t('reports.closeShiftModal.showFewer', { count: FIRST_LISTED })
                  : t('reports.closeShiftModal.showAll', { count: orders.length })
              }
              onPress={() => setIsWhole(!isWhole)}
            />
          ) : null}
        </>
      ) : (
        <Notice text={t('reports.closeShiftModal.allClear')} />
      )}
    </View>
  );
}

interface OrderRowProps {
  order: CloseShiftOrder;
  isChosen: boolean;
  disabled: boolean;
  onToggle: (id: number) => void;
}

const OrderRow = memo(function OrderRow({ order, isChosen, disabled, onToggle }: OrderRowProps) {
  const { formatOrderStatus, formatPaymentMethod, t } = useI18n();
  const payment = isOwed(order) ? t('common.statuses.unpaid') : formatPaymentMethod(order.payment_method);
  const code = formatOrderCode(order.orderNumber);
  return (
    <Pressable
      accessibilityRole="checkbox"
      accessibilityLabel={code}
      aria-checked={isChosen}
      disabled={disabled}
      onPress={() => onToggle(order.id)}
      style={({ pressed }) => [
        styles.row,
        pressed || isChosen ? styles.marked : null,
        isChosen ? null : styles.left,
      ]}
    >
      <CheckMark checked={isChosen} />
      <View style={styles.texts}>
        <View style={styles.name}>
          <Text style={styles.code}>{code}</Text>
          <Tag label={formatOrderStatus(order.status || 'open')} look={TAG_LOOKS.grey} />
        </View>
        <Text numberOfLines={1} style={styles.details}>
          {[formatUsDateTime(order.created_at), payment].filter(Boolean).join(' · ')}
        </Text>
      </View>
      <Text style={styles.code}>{formatCents(readWhole(order.total))}</Text>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  section: { gap: Spacing.xs },
  title: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  bar: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, marginVertical: Spacing.xs },
  count: { flex: 1, fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm + 4,
    paddingVertical: 6,
    paddingHorizontal: Spacing.sm,
    borderRadius: BorderRadius.lg,
  },
  left: { opacity: 0.75 },
  marked: { backgroundColor: '#FEF2F2' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  name: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  code: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900, fontVariant: ['tabular-nums'] },
  details: { fontSize: FontSizes.sm, color: Colors.gray500, fontVariant: ['tabular-nums'] },
});
