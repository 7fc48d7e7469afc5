/*
 * Loads the handlers for focusing messages, list state and reply steps, and joins their payload
 * types.
 */
import './focusMessage';
import './listState';
import './replySteps';
import type { FocusActions as FocusMessageActions } from './focusMessage';
import type { MessageListStateActions } from './listState';
import type { ReplyStepActions } from './replySteps';

export interface FocusActions extends FocusMessageActions, MessageListStateActions, ReplyStepActions {}
