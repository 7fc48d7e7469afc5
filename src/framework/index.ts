export * from './frameScheduler';
export * from './heavyAnimation';
export * from './safeExecution';
