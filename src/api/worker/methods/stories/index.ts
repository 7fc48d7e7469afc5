export * from './lists';
export * from './ownStories';
export * from './viewing';
