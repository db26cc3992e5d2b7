import { StyleSheet, Text } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatUsDateTime } from '../../../app/utils/money';
import { Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { Card } from '../Card';
import { setDeskState, useDeskState } from '../desk/state';
import { Tag, TAG_LOOKS } from '../Tag';
import { LogRow } from './LogRow';

const LISTED = 15;

/** What this terminal has printed lately. */
export function PrintLog() {
  const { t } = useI18n();
  const jobs = useDeskState((state) => state.recentPrintJobs);
  return (
    <Card title={t('reports.audit.recentPrintJobs', { count: jobs.length })}>
      {jobs.length === 0 ? <Text style={styles.empty}>{t('reports.audit.noPrintJobs')}</Text> : null}
      {jobs.slice(0, LISTED).map((job, place) => (
        <LogRow
          // Two slips of one moment share their id.
          key={`${job.id}:${place}`}
          title={job.title}
          tags={
            <Tag
              label={t(job.sentPhysical ? 'reports.audit.statusPrinted' : 'reports.audit.statusPreview')}
              look={job.sentPhysical ? TAG_LOOKS.green : TAG_LOOKS.amber}
            />
          }
          details={`${formatUsDateTime(job.timestamp)} · ${job.target || t('reports.audit.notConfigured')}`}
        >
          <Button
            size="small"
            look="outline"
            icon="eye-outline"
            label={t('reports.drivers.preview')}
            onPress={() => setDeskState({ printPreview: job })}
          />
        </LogRow>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  empty: { paddingVertical: Spacing.sm, fontSize: FontSizes.md, color: Colors.gray500 },
});
