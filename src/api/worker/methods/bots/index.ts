export * from './attachMenu';
export * from './conversation';
export * from './inlineBots';
export * from './urlAuth';
export * from './webApps';
