/** Ends a request with a message that the cashier reads. */
export class Refusal extends Error {
  override readonly name = 'Refusal';

  constructor(
    readonly status: number,
    message: string,
    readonly code?: string,
  ) {
    super(message);
  }
}

/**
 * Nobody knows whether the step was done. The register takes this code for a missing network: it keeps the order and
 * asks again under the same key. It reads codes only from answers that succeeded, hence the status.
 */
export class UnknownOutcome extends Refusal {
  constructor(message = 'The payment could not be confirmed. Please try again.') {
    super(200, message, 'NETWORK_ERROR');
  }
}

/** The database's disk is full, and it only reads. */
const ONLY_READS = '25006';

/**
 * No answer, or one that says nothing about whether the work was done. Who refuses names a code; the gateway, which reports
 * outages with any status, doesn't.
 */
export const isUnclear = (code = '', status = 0): boolean => !code || status >= 500 || code === ONLY_READS;
