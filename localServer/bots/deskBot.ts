/*
 * Plays the desk of a guest house, with a sample of each keyboard and button. Messages go to
 * answer, which looks up commands in a table of replies and otherwise reacts to room names or
 * plain text. Presses on callback buttons go to press, which tells them apart by their data.
 * Inline queries yield only a link into the chat.
 */
import { Api } from '../schema';
import { type Bot, callback, inlineButtons, keyboard, type Reply } from './bot';

const plain = (text: string) => new Api.KeyboardButton({ text });

/**
 * The names serve both as key labels and as the texts that answer recognises, so a change here
 * affects both. The /once keyboard puts the first two in one row and the rest in another.
 */
const ROOMS = ['Lighthouse', 'Fish hall', 'Boathouse', 'Old mill'];

/** One answer for each kind of keyboard that a bot can send. */
const REPLIES: Record<string, () => Reply> = {
  menu: () => ({
    text: 'What can I do for you?',
    markup: keyboard([[plain('Opening hours'), plain('Prices')], [plain('/hide')]], { placeholder: 'Ask the desk' }),
  }),
  once: () => ({
    text: 'Which room would you like? The keys go away once you have chosen.',
    markup: keyboard([ROOMS.slice(0, 2).map(plain), ROOMS.slice(2).map(plain)], { singleUse: true }),
  }),
  phone: () => ({
    text: 'May we call you back?',
    markup: keyboard([[new Api.KeyboardButtonRequestPhone({ text: 'Send my number' })], [plain('/hide')]]),
  }),
  poll: () => ({
    text: 'Ask the other guests something.',
    markup: keyboard([
      [new Api.KeyboardButtonRequestPoll({ text: 'Make a poll' })],
      [new Api.KeyboardButtonRequestPoll({ text: 'Make a quiz', quiz: true })],
    ]),
  }),
  reply: () => ({
    text: 'What name is the room booked under?',
    markup: new Api.ReplyKeyboardForceReply({ placeholder: 'Your name' }),
  }),
  hide: () => ({ text: 'The keys are back on their hook.', markup: new Api.ReplyKeyboardHide() }),
  // The data of the callback buttons must match what press checks: "alert" and "link" have
  // branches of their own, while "bell" gets the general reply.
  buttons: () => ({
    text: 'Press whatever you like.',
    markup: inlineButtons(
      [callback('Ring the bell', 'bell'), callback('Warn me', 'alert')],
      [callback('House rules', 'link'), new Api.KeyboardButtonUrl({ text: 'The harbor', url: 'https://example.org' })],
      [
        new Api.KeyboardButtonSwitchInline({ text: 'Books here', query: 'river', samePeer: true }),
        new Api.KeyboardButtonSwitchInline({ text: 'Books elsewhere', query: 'river' }),
      ],
      [new Api.KeyboardButtonSimpleWebView({ text: 'Open the plan', url: 'https://example.org/plan' })],
    ),
  }),
};

const GREETING = 'Welcome! Try /menu, /once, /phone, /poll, /reply, /buttons or /hide.';

export const deskBot: Bot = {
  answer(text) {
    // Only a slash at the very start counts, and the name ends at the first character that isn't a
    // letter, digit or underscore: "/menu@deskbot" gives "menu", while "see /menu" is no command.
    const command = /^\/(\w+)/.exec(text)?.[1];
    // A command without an entry, such as /start, gets the greeting.
    if (command) return REPLIES[command]?.() ?? { text: GREETING };
    // The whole text must match, including case: "Fish hall" books the room, but "fish hall" is
    // merely noted.
    if (ROOMS.includes(text)) return { text: `${text} is yours. Breakfast is at eight.` };
    return { text: text ? `Noted: ${text}` : 'Thank you, we have it.' };
  },

  press(data) {
    if (data === 'alert')
      return { alert: true, message: 'The floor is wet. Please hold on to the rail.', cacheTime: 0 };
    if (data === 'link') return { hasUrl: true, url: 'https://example.org/rules', cacheTime: 0 };
    return { message: 'Ding! Somebody will be with you in a moment.', cacheTime: 0 };
  },

  /** The bot offers no results, only the button that leads into the chat with it. */
  offer: (_server, query) => ({
    offers: [],
    switchPm: new Api.InlineBotSwitchPM({ text: `Ask the desk about "${query}"`, startParam: 'books' }),
  }),
};
