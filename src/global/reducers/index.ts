export * from './chats';
export * from './tabs';
export * from './users';
