export * from './vocab';
export * from './fees';
export * from './totals';
export * from './hours';
export * from './tax';
export * from './modifiers';
export { computeBusinessWindowDate } from './zonedDates';
