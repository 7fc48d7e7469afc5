/*
 * Loads the handlers of bot commands and passes on their payload types.
 */
import './commands';
import type { BotCommandActions } from './commands';

export interface BotActions extends BotCommandActions {}
