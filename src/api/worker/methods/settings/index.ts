export * from './appearance';
export * from './countries';
export * from './languages';
export * from './notifications';
export * from './privacy';
export * from './pushDevices';
export * from './sessions';
