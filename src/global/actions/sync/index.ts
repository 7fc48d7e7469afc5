import './sync';

export type { SyncActions } from './sync';
