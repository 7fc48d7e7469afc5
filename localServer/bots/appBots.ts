import { Api } from '../schema';
import { type Bot, inlineButtons, keyboard } from './bot';

/** Names behind which a bot keeps a web app of its own, and whether the user is asked first. */
export const NAMED_APPS: Partial<Record<string, { title: string; isInactive?: boolean }>> = {
  'tablebot/book': { title: 'Book a table' },
  'marketbot/stalls': { title: 'Stalls', isInactive: true },
};

const makeAppBot = (greeting: string): Bot => ({
  answer(text, { apps }) {
    if (text === '/keys') {
      const url = 'https://tablebot.example/app';
      return {
        text: 'The page sends me what you choose.',
        markup: keyboard([[new Api.KeyboardButtonSimpleWebView({ text: 'Choose a table', url })]]),
      };
    }
    if (text === '/buttons') {
      const url = 'https://tablebot.example/app';
      const login = { url: apps.siteUrl };
      return {
        text: `Every way to our pages, and the timetable: ${apps.siteUrl}`,
        markup: inlineButtons(
          [new Api.KeyboardButtonWebView({ text: 'Open here', url })],
          [new Api.KeyboardButtonSimpleWebView({ text: 'Open by itself', url })],
          [new Api.KeyboardButtonUrlAuth({ text: 'Sign in', ...login, buttonId: 1 })],
        ),
      };
    }
    return { text: greeting };
  },
});

export const tableBot = makeAppBot('The button below opens our tables. Or try /keys and /buttons.');
export const marketBot = makeAppBot('The button below shows the stalls. Or try /keys and /buttons.');
export const ferryBot = makeAppBot('You find us in the main menu.');
