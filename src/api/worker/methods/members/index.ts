export * from './members';
export * from './rights';
