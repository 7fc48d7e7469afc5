import type { Actions } from '../framework';
import type { BotActions } from './actions/bots';
import type { ChatActions } from './actions/chats';
import type { ConnectionActions } from './actions/connection';
import type { CustomEmojiActions } from './actions/customEmojis';
import type { FocusActions } from './actions/focus';
import type { MessageActions } from './actions/messages';
import type { PasscodeActions } from './actions/passcode';
import type { SearchActions } from './actions/search';
import type { SessionActions } from './actions/session';
import type { SettingsActions } from './actions/settings';
import type { SignInActions } from './actions/signIn';
import type { StartUpActions } from './actions/startUp';
import type { SyncActions } from './actions/sync';
import type { TabRoleActions } from './actions/tabRoles';
import type { ArchiveActions } from './actions/ui/archive';
import type { ColumnActions } from './actions/ui/columns';
import type { MessageDialogActions } from './actions/ui/messageDialogs';
import type { ToastAndDialogActions } from './actions/ui/toastsAndDialogs';
import type { UiEnvironmentActions } from './actions/uiEnvironment';
import type { ApiUpdateActions } from './actions/updates/connection';
import type { UserActions } from './actions/users';
import type { WindowActions } from './actions/window';
import type { CacheActions } from './cache';

/**
 * Every action by name, with what its caller passes. Action modules declare their
 * payloads beside their handlers; the list of modules here is all that is shared.
 */
export interface ActionPayloads
  extends ApiUpdateActions,
    BotActions,
    CacheActions,
    ChatActions,
    ConnectionActions,
    CustomEmojiActions,
    FocusActions,
    MessageActions,
    SyncActions,
    UserActions,
    WindowActions,
    SearchActions,
    SettingsActions,
    SignInActions,
    PasscodeActions,
    SessionActions,
    TabRoleActions,
    UiEnvironmentActions,
    StartUpActions,
    ArchiveActions,
    ColumnActions,
    MessageDialogActions,
    ToastAndDialogActions {}

export type AppActions = Actions<ActionPayloads>;

/** This one carries another action, and one within the other would have no end. */
type CallableName = Exclude<keyof ActionPayloads, 'requestMasterAndCallAction'>;

/** An action to be dispatched later, kept as data. */
export type ActionCall = {
  [Name in CallableName]: undefined extends ActionPayloads[Name]
    ? { action: Name; payload?: ActionPayloads[Name] }
    : { action: Name; payload: ActionPayloads[Name] };
}[CallableName];
