/** What the buttons of the reports tab do. None of it needs the screen. */
export * from './audit/auditActions';
export * from './closeShift/closeShiftActions';
export * from './desk/printing';
export * from './drivers/driverActions';
export * from './period/days';
export * from './sales/salesActions';
