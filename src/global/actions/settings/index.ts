/*
 * Runs the settings modules for their handlers and joins their payload types into one interface.
 * `watcher` gives no types to it, so its bare import is the sole link to it from here.
 */
import './interface';
import './watcher';
import './screens';
import './notifications';
import './privacy';
import './profile';
import './usernames';
import './configuration';
import './appearance';
import type { AppearanceActions } from './appearance';
import type { ConfigurationActions } from './configuration';
import type { InterfaceSettingsActions } from './interface';
import type { NotificationSettingsActions } from './notifications';
import type { PrivacyActions } from './privacy';
import type { ProfileActions } from './profile';
import type { SettingsScreenActions } from './screens';
import type { UsernameActions } from './usernames';

/**
 * A new module needs both a bare import and a place in this list.
 */
export interface SettingsActions
  extends InterfaceSettingsActions,
    SettingsScreenActions,
    NotificationSettingsActions,
    PrivacyActions,
    ProfileActions,
    UsernameActions,
    ConfigurationActions,
    AppearanceActions {}
