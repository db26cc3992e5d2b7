import { translate } from '../../../app/i18n/translate';
import { isNetworkError } from '../../../app/services/supabase/errors';
import { messageOf } from '../../../app/shared/fields';

/** Why something failed, as the user can understand it. */
export const reasonOf = (failure: unknown, fallback: string): string =>
  isNetworkError(failure) ? translate('report.noConnection') : messageOf(failure) || fallback;

/** Why a page stays empty or shows old figures. */
export const loadingReasonOf = (failure: unknown, fallback: string): string =>
  isNetworkError(failure) ? translate('report.offline') : reasonOf(failure, fallback);
