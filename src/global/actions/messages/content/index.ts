/*
 * Loads the modules for polls, transcriptions, translations, views, sponsored messages and links,
 * and joins their payload types. The plain imports register the handlers; the type imports load
 * nothing.
 */
import './polls';
import './transcription';
import './translations';
import './views';
import './sponsored';
import './links';
import type { LinkActions } from './links';
import type { PollActions } from './polls';
import type { SponsoredMessageActions } from './sponsored';
import type { TranscriptionActions } from './transcription';
import type { TranslationActions } from './translations';
import type { MessageViewActions } from './views';

export interface MessageContentActions
  extends PollActions,
    TranscriptionActions,
    TranslationActions,
    MessageViewActions,
    SponsoredMessageActions,
    LinkActions {}
