/*
 * Creates the store from the default state and exports its functions, with state and actions typed
 * by `GlobalState` and `ActionPayloads`.
 */
import { createStore } from '../framework';
import type { ActionPayloads } from './actionPayloads';
import { DEFAULT_GLOBAL_STATE } from './initialState';
import type { GlobalState } from './types';

export const {
  getGlobal,
  setGlobal,
  getActions,
  addActionHandler,
  addLateActions,
  guardActions,
  withGlobal,
  addGlobalListener,
  removeGlobalListener,
} = createStore<GlobalState, ActionPayloads>(DEFAULT_GLOBAL_STATE);
