import { isRecord } from './fields';

type Fields = Record<string, unknown>;

const recordOf = (value: unknown): Fields => (isRecord(value) ? value : {});

function accountIds(values: unknown[]): string[] {
  return values.flatMap((value) => (typeof value === 'string' && value.trim() ? [value.trim()] : []));
}

/** The merchant's connected account for the mode; a test account never serves as the live one. */
export function resolveStripeAccountId(merchant: unknown, testMode = false): string | null {
  if (!isRecord(merchant)) return null;
  const related = recordOf(merchant.related_accounts);
  const data = recordOf(merchant.data);
  const nested = recordOf(data.stripe);

  const testIds = accountIds([
    related.test_account_id,
    data.test_account_id,
    data.test_stripe_account_id,
    nested.test_account_id,
  ]);
  if (testMode) return testIds[0] ?? null;

  const liveIds = accountIds([
    related.live_account_id,
    data.live_account_id,
    data.stripe_account_id,
    nested.account_id,
    data.account_id,
    merchant.stripe_account_id,
  ]);
  return liveIds.find((id) => !testIds.includes(id)) ?? null;
}

/** True for a real account's id, not for a missing one or a placeholder of demonstration data. */
export function isUsableStripeAccountId(id: unknown): id is string {
  return typeof id === 'string' && /^acct_(?!live_|test_|custom_|demo_)/.test(id.trim());
}

/** @public For other programs; nothing here uses it. */
export function isSyntheticStripeAccountId(id: unknown): boolean {
  return !isUsableStripeAccountId(id);
}

export function isValidStripePublishableKey(key: unknown, testMode = false): key is string {
  return typeof key === 'string' && key.trim().startsWith(testMode ? 'pk_test_' : 'pk_live_');
}
