export * from './idLists';
export * from './keys';
export * from './mediaHash';
export * from './reactions';
