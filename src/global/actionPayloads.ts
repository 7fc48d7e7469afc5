import type { ConnectionActions } from './actions/connection';
import type { CustomEmojiActions } from './actions/customEmojis';
import type { SignInActions } from './actions/signIn';
import type { StartUpActions } from './actions/startUp';
import type { ApiUpdateActions } from './actions/updates/connection';
import type { CacheActions } from './cache';

/**
 * Every action by name, with what its caller passes. Action modules declare their
 * payloads beside their handlers; the list of modules here is all that is shared.
 */
export interface ActionPayloads
  extends ApiUpdateActions,
    CacheActions,
    ConnectionActions,
    CustomEmojiActions,
    SignInActions,
    StartUpActions {}

/** An action to be dispatched later, kept as data. */
export type ActionCall = {
  [Name in keyof ActionPayloads]: undefined extends ActionPayloads[Name]
    ? { action: Name; payload?: ActionPayloads[Name] }
    : { action: Name; payload: ActionPayloads[Name] };
}[keyof ActionPayloads];
