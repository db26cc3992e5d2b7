export * from './customerFees';
export * from './feeConfig';
export * from './processorAccounts';
