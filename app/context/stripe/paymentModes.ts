import { setPaymentMode } from '../../providers/tenantScope/businessConfig';
import { sentenceOf } from '../../services/failure';
import { getCurrentTenantScope } from '../../utils/authStorage';
import { fetchPublishableKey, useConfig } from './config';

export type WebsiteModeResult =
  | { success: true; stripe_test_mode: boolean }
  | { success: false; error: string };

/** Switches the counter and the card reader between test and live payments; resolves to the mode now in force. */
export async function setPosTestMode(testMode: boolean): Promise<boolean> {
  const confirmed = await setPaymentMode(testMode);
  await fetchPublishableKey(confirmed);
  return confirmed;
}

/** The same switch, seen from the storefront. Its mode shows before the backend has answered. */
export async function setWebsiteTestMode(testMode: boolean): Promise<WebsiteModeResult> {
  if (!getCurrentTenantScope().businessId) return { success: false, error: 'No active business selected.' };
  const { websiteTestMode: before } = useConfig.getState();
  useConfig.setState({ websiteTestMode: testMode });
  try {
    const confirmed = await setPosTestMode(testMode);
    return { success: true, stripe_test_mode: confirmed };
  } catch (error) {
    useConfig.setState({ websiteTestMode: before });
    return { success: false, error: sentenceOf(error) };
  }
}
