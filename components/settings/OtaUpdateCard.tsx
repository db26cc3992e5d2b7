import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import {
  bundleLabel,
  type OtaCheckResult,
  type OtaStatus,
  otaUpdateService,
} from '../../services/otaUpdateService';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { Button } from '../ui/Button';
import { Notice } from '../ui/Notice';
import { GREEN } from './tones';
import {
  channelName,
  applyOtaPatchFlow,
  checkOtaUpdatesFlow,
  downloadApkFlow,
  releaseTag,
} from './updateFlows';

/** Which build runs here, and how to get a newer one. */
export default function OtaUpdateCard() {
  const { t } = useI18n();
  const [status, setStatus] = useState<OtaStatus | null>(null);
  const [check, setCheck] = useState<OtaCheckResult | null>(null);
  const [busy, setBusy] = useState({ check: false, apply: false });
  useEffect(() => {
    void otaUpdateService.getState().then(setStatus);
  }, []);
  if (!status) return null;

  const run = async (name: keyof typeof busy, flow: () => Promise<void>) => {
    setBusy((now) => ({ ...now, [name]: true }));
    await flow();
    setStatus(await otaUpdateService.getState());
    setBusy((now) => ({ ...now, [name]: false }));
  };
  const checkNow = async () => {
    const result = await checkOtaUpdatesFlow(status);
    if (result) setCheck(result);
  };
  const tag = releaseTag(status);
  return (
    <>
      <Heading channel={status.channel} />
      <Facts status={status} />
      {check ? <Offer check={check} tag={tag} /> : null}
      {status.appliedOtaPatch ? <AppliedPatch {...status.appliedOtaPatch} /> : null}
      <View>
        <Text style={styles.strong}>{t('settings.ota.latestReleaseHeading', { tag })}</Text>
        <Text style={styles.text}>
          {status.latestRelease.release_notes || t('settings.ota.defaultReleaseNotes')}
        </Text>
      </View>
      <View style={styles.row}>
        <Button
          size="small"
          icon="refresh"
          label={t('settings.ota.checkUpdatesBtn')}
          busy={busy.check}
          onPress={() => void run('check', checkNow)}
          style={styles.button}
        />
        <Button
          size="small"
          look="outline"
          icon="flash-outline"
          label={t('settings.ota.applyOtaBtn')}
          busy={busy.apply}
          onPress={() => void run('apply', () => applyOtaPatchFlow(status))}
          style={styles.button}
        />
        <Button
          size="small"
          look="outline"
          icon="logo-android"
          label={t('settings.ota.downloadApkBtn', { tag })}
          onPress={() => void downloadApkFlow(status)}
          style={styles.button}
        />
      </View>
    </>
  );
}

function Heading({ channel }: { channel: string }) {
  const { t } = useI18n();
  return (
    <View style={styles.row}>
      <Ionicons name="cloud-download-outline" size={22} color={Colors.info} />
      <View style={styles.texts}>
        <Text style={styles.strong}>{t('settings.ota.cardTitle')}</Text>
        <Text style={styles.text}>{t('settings.ota.cardSubtitle')}</Text>
      </View>
      <View style={styles.dot} />
      <Text style={styles.small}>
        {t('settings.ota.channelBadge', { channel: channelName(channel).toUpperCase() })}
      </Text>
    </View>
  );
}

function Facts({ status }: { status: OtaStatus }) {
  const { t } = useI18n();
  const { currentVersion: version, buildNumber: build, runtimeVersion: runtime } = status;
  const { appliedOtaPatch, nativeUpdateId, isEmbeddedLaunch, lastCheckedAt } = status;
  const fetched =
    appliedOtaPatch?.versionLabel ??
    (nativeUpdateId && !isEmbeddedLaunch ? bundleLabel(runtime, nativeUpdateId) : null);
  const facts = [
    {
      label: t('settings.ota.binaryVersionLabel'),
      value: t('settings.ota.binaryVersionValue', { version, build }),
    },
    {
      label: t('settings.ota.runtimeVersionLabel'),
      value: t('settings.ota.runtimeVersionValue', { runtime }),
    },
    {
      label: t('settings.ota.activeBundleLabel'),
      value: fetched ?? t('settings.ota.embeddedBundleValue', { version }),
      color: fetched ? GREEN.strong : undefined,
    },
    { label: t('settings.ota.lastCheckLabel'), value: lastCheckedAt ?? t('settings.ota.onStartupAuto') },
  ];
  return (
    <View style={styles.row}>
      {facts.map(({ label, value, color = Colors.gray900 }) => (
        <View key={label} style={styles.fact}>
          <Text style={styles.small}>{label}</Text>
          <Text style={[styles.strong, { color }]}>{value}</Text>
        </View>
      ))}
    </View>
  );
}

/** What the last check found. A script bundle comes without a new installation, so it goes first. */
function Offer({ check, tag }: { check: OtaCheckResult; tag: string }) {
  const { t } = useI18n();
  if (check.bundleUpdateAvailable) {
    const action = t('settings.ota.applyOtaBtn');
    const text = [t('settings.ota.alertJsReadyTitle'), t('settings.ota.alertJsReadyHelper', { action })];
    return <Notice text={text.join('\n')} />;
  }
  if (!check.hasNewerApk) return null;
  const action = t('settings.ota.downloadApkBtn', { tag });
  const text = [
    t('settings.ota.alertApkReadyTitle', { tag }),
    t('settings.ota.alertApkReadyHelper', { action }),
  ];
  return <Notice text={text.join('\n')} />;
}

function AppliedPatch({ patchId, appliedAt }: { patchId: string; appliedAt: string }) {
  const { t } = useI18n();
  return (
    <View style={[styles.row, styles.applied]}>
      <Ionicons name="checkmark-circle" size={22} color={GREEN.strong} />
      <View style={styles.texts}>
        <Text style={styles.strong}>{t('settings.ota.patchActiveTitle', { patchId })}</Text>
        <Text style={styles.text}>{t('settings.ota.patchAppliedAt', { time: appliedAt })}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  texts: { flex: 1 },
  strong: { fontSize: FontSizes.sm + 1, fontWeight: '700', color: Colors.gray900 },
  text: { fontSize: FontSizes.sm, lineHeight: 20, color: Colors.gray600 },
  small: { fontSize: FontSizes.xs, fontWeight: '600', color: Colors.gray500 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: Colors.success },
  fact: {
    minWidth: 150,
    flex: 1,
    gap: 3,
    padding: Spacing.sm + 2,
    borderRadius: BorderRadius.md,
    backgroundColor: Colors.gray50,
  },
  applied: { padding: Spacing.md - 4, borderRadius: BorderRadius.lg, backgroundColor: GREEN.faint },
  button: { flexGrow: 1 },
});
