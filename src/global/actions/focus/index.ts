import './focusMessage';
import './listState';
import type { FocusActions as FocusMessageActions } from './focusMessage';
import type { MessageListStateActions } from './listState';

export interface FocusActions extends FocusMessageActions, MessageListStateActions {}
