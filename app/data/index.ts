export * as ordersRepo from './ordersRepo';
export * as paymentsRepo from './paymentsRepo';
export * as driversRepo from './driversRepo';
export * as customersRepo from './customersRepo';
export * as menuRepo from './menuRepo';
