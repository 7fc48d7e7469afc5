export * from './currentUser';
export * from './limits';
export * from './stickersForEmoji';
export * from './tabs';
export * from './threads';
