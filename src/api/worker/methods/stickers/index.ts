export * from './emoji';
export * from './emojiInteractions';
export * from './gifs';
export * from './personalLists';
export * from './sets';
export * from './specialSets';
