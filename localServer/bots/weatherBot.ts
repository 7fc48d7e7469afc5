/*
 * Answers with fixed texts: a weekly outlook after `/week`, the forecast for any other message,
 * and a short notice for buttons.
 */
import type { Bot } from './bot';

const FORECAST = 'Today: 57 degrees, a light wind, no umbrella needed. Tomorrow looks much the same.';

export const weatherBot: Bot = {
  answer: (text) => ({
    text: text.startsWith('/week') ? 'Seven days like today, with a shower on Thursday.' : FORECAST,
  }),
  press: (data) => ({
    message: data === 'tomorrow' ? 'Much the same as today.' : `You pressed "${data}".`,
    cacheTime: 0,
  }),
};
