export type * from './globalState';
export type * from './settings';
export type * from './tabState';
