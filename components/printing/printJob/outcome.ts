import type { PrintJobRecord } from '../../../services/print/types';
import { Colors } from '../../theme';
import type { IconName } from '../../ui/Button';

/** A logged job, or a document that was only laid out to be looked at. */
export type PreviewedJob = Partial<PrintJobRecord> & { isPreviewOnly?: boolean };

export type PrintOutcome = 'sent' | 'preview' | 'notPrinted';

export function outcomeOf(job: PreviewedJob | null): PrintOutcome {
  if (job?.sentPhysical === true) return 'sent';
  return job?.isPreviewOnly ? 'preview' : 'notPrinted';
}

interface OutcomeLook {
  icon: IconName;
  color: string;
  background: string;
  edge: string;
}

export const OUTCOME_LOOKS: Record<PrintOutcome, OutcomeLook> = {
  sent: { icon: 'checkmark-circle', color: '#047857', background: Colors.successLight, edge: Colors.success },
  preview: { icon: 'eye', color: Colors.primary, background: '#FEF2F2', edge: Colors.primary },
  notPrinted: { icon: 'eye', color: '#B45309', background: Colors.warningLight, edge: Colors.warning },
};
