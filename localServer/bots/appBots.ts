/*
 * Defines bots whose purpose is to lead into web pages. They share one answer function: /keys
 * gives a keyboard, /buttons gives three ways to open a page from a message, and other text gets
 * the bot's own greeting. The table bot also makes an offer when it is queried inline.
 */
import { Api } from '../schema';
import { type Bot, inlineButtons, keyboard } from './bot';

/** Web apps that a bot offers by a name of their own. Before clients open an inactive one, they ask the user. */
export const NAMED_APPS: Partial<Record<string, { title: string; isInactive?: boolean }>> = {
  'tablebot/book': { title: 'Book a table' },
  'marketbot/stalls': { title: 'Stalls', isInactive: true },
};

const APP_URL = 'https://tablebot.example/app';

const makeAppBot = (greeting: string): Bot => ({
  answer(text, { apps }) {
    if (text === '/keys') {
      return {
        text: 'The page sends me what you choose.',
        markup: keyboard([[new Api.KeyboardButtonSimpleWebView({ text: 'Choose a table', url: APP_URL })]]),
      };
    }
    if (text === '/buttons') {
      // The sign-in button and the text above it use the same address, which comes from the
      // running server, unlike the fixed APP_URL.
      const login = { url: apps.siteUrl };
      return {
        text: `Every way to our pages, and the timetable: ${apps.siteUrl}`,
        markup: inlineButtons(
          [new Api.KeyboardButtonWebView({ text: 'Open here', url: APP_URL })],
          [new Api.KeyboardButtonSimpleWebView({ text: 'Open by itself', url: APP_URL })],
          [new Api.KeyboardButtonUrlAuth({ text: 'Sign in', ...login, buttonId: 1 })],
        ),
      };
    }
    return { text: greeting };
  },
});

export const tableBot: Bot = {
  ...makeAppBot('The button below opens our tables. Or try /keys and /buttons.'),
  // The query is ignored, so the same single result comes back for whatever the user types.
  // Choosing it sends the text in content, not the title.
  offer: () => ({
    offers: [
      {
        shown: new Api.BotInlineResult({ id: 'window', type: 'article', title: 'The table by the window' }),
        content: { text: 'Shall we meet at the table by the window?' },
      },
    ],
    switchWebview: new Api.InlineBotWebView({ text: 'Choose another table', url: APP_URL }),
  }),
};
export const marketBot = makeAppBot('The button below shows the stalls. Or try /keys and /buttons.');
export const ferryBot = makeAppBot('You find us in the main menu.');
