export * from './payments/bootstrap';
export * from './payments/businessConfig';
export * from './payments/charges';
export * from './payments/functions';
export * from './payments/merchants';
export type * from './payments/types';
