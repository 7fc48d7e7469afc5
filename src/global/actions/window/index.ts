/*
 * Runs the window modules, such as the online status listener, and joins their payload types.
 */
import './title';
import './onlineStatus';
import './appVersion';
import type { AppVersionActions } from './appVersion';
import type { OnlineStatusActions } from './onlineStatus';
import type { WindowTitleActions } from './title';

export interface WindowActions extends WindowTitleActions, OnlineStatusActions, AppVersionActions {}
