import { StyleSheet, Text, View } from 'react-native';
import { useTerminal } from '../../app/context/TerminalContext';
import { useI18n } from '../../app/i18n/I18nContext';
import type { TerminalReader } from '../../platform/readerRecords';
import { formatTerminalReaderModel, getReaderSoftwareVersion } from '../../services/terminal/readerModels';
import { isSmartScreenReader } from '../../services/terminal/readerRules';
import { formatEstimatedUpdateTime } from '../../services/terminal/updates';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { Button } from '../ui/Button';
import { Notice } from '../ui/Notice';
import { GREEN } from './tones';

export function ConnectedReader({ reader }: { reader: TerminalReader }) {
  const { t } = useI18n();
  const { readerType, isUpdatingReader, availableReaderUpdate: update, disconnectReader } = useTerminal();
  const { label, serialNumber, batteryLevel, locationId } = reader;
  const isOnNetwork = readerType === 'internet' || isSmartScreenReader(reader);
  const badge = isOnNetwork ? 'pairedWifiBadge' : readerType === 'usb' ? 'pairedUsbBadge' : 'pairedBadge';
  const none = t('common.na');
  return (
    <View style={styles.panel}>
      <View style={styles.row}>
        <Text style={styles.name}>{label || formatTerminalReaderModel(reader)}</Text>
        <Text style={styles.badge}>{t(`settings.stripe.${badge}`)}</Text>
      </View>
      <Text style={styles.details}>
        {t('settings.stripe.readerDetails', {
          serial: serialNumber || none,
          battery: Number.isFinite(batteryLevel) ? Math.round(Number(batteryLevel) * 100) : none,
          firmware: getReaderSoftwareVersion(reader) || none,
          location: locationId || none,
        })}
      </Text>
      {update && !isUpdatingReader ? (
        <Notice
          tone="warning"
          text={[
            t('settings.stripe.updateAvailableTitle', { version: update.deviceSoftwareVersion || none }),
            t('settings.stripe.updateAvailableHelper', {
              estimate: formatEstimatedUpdateTime(update.estimatedUpdateTime),
            }),
          ].join('\n')}
        />
      ) : null}
      <View style={styles.row}>
        {isUpdatingReader ? null : <UpdateButton hasUpdate={update !== null} />}
        <Button
          size="small"
          look="dangerOutline"
          icon="close-circle-outline"
          label={t('settings.stripe.disconnectReader')}
          disabled={isUpdatingReader}
          onPress={() => void disconnectReader()}
        />
      </View>
    </View>
  );
}

function UpdateButton({ hasUpdate }: { hasUpdate: boolean }) {
  const { t } = useI18n();
  const { isCheckingReaderUpdate: isChecking, installReaderUpdate } = useTerminal();
  const name = isChecking ? 'checkingReaderUpdate' : hasUpdate ? 'updateReaderBtn' : 'checkReaderUpdateBtn';
  return (
    <Button
      size="small"
      look="outline"
      icon="refresh"
      label={t(`settings.stripe.${name}`)}
      busy={isChecking}
      onPress={() => void installReaderUpdate()}
    />
  );
}

const styles = StyleSheet.create({
  panel: { gap: Spacing.sm + 2 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  name: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900 },
  badge: {
    overflow: 'hidden',
    paddingHorizontal: Spacing.sm,
    paddingVertical: 3,
    borderRadius: BorderRadius.md,
    fontSize: FontSizes.xs,
    fontWeight: '700',
    color: GREEN.strong,
    backgroundColor: GREEN.faint,
  },
  details: { fontSize: FontSizes.sm, color: Colors.gray600 },
});
