import { translate } from '../../../app/i18n/translate';
import { tellFailure } from '../../../app/services/failure';
import type { TranslationKey } from '../../../locales/types';
import { shieldLastTap } from '../../ui/TapGuard';
import { setterOfVisit, useDeskState } from './state';

/** Does one thing of its kind at a time: pressed twice, it happens once. Tells why it failed. */
export async function runAlone(
  kind: 'isPrinting' | 'isExporting' | 'isClosingShift',
  work: () => Promise<void>,
  [title, otherwise]: readonly [TranslationKey, TranslationKey],
): Promise<void> {
  if (useDeskState.getState()[kind]) return;
  // A slip is often printed before the second tap of a double one.
  shieldLastTap();
  const setState = setterOfVisit();
  setState({ [kind]: true });
  try {
    await work();
  } catch (failure) {
    tellFailure(translate(title), failure, otherwise);
  } finally {
    setState({ [kind]: false });
  }
}
