export * from './menu/bundle';
export * from './menu/kitchen';
export * from './menu/tables';
