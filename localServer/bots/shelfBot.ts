/*
 * An inline bot that searches a fixed list of books. A query goes through `offer`, which filters
 * the list, cuts one page out of the matches and turns each book into a result with `toOffer`.
 * Nothing is stored between calls: the offset that comes back with the next request carries the
 * position.
 */
import { Api } from '../schema';
import { thumbOf } from './articlePictures';
import { type Bot, callback, inlineButtons, type Offer } from './bot';

/**
 * A book's place in this list becomes its result id, its link and its button data, so a book
 * inserted in the middle renumbers those after it.
 */
const BOOKS = [
  ['The Long Way Down the River', 'Two sisters, one canoe and no map.'],
  ['A Field Guide to Fog', 'Forty kinds of it, with pictures.'],
  ['Bread at Midnight', 'Recipes for people who cannot sleep.'],
  ['The Clockmaker of Elm Street', 'Every clock is right, but never at once.'],
  ['Letters to a Lighthouse', 'It answers only at night.'],
  ['Walking Uphill Slowly', 'Essays about mountains and patience.'],
  ['The Last Ferry', 'Somebody is missing on the way back.'],
  ['Small Gardens, Large Trees', 'What to do when it is too late to move them.'],
  ['Salt and Wind', 'Poems from the outer islands.'],
  ['How Bridges Stand', 'For everybody who has wondered in the middle of one.'],
  ['The Tea Thief', 'A crime in seven cups.'],
  ['Rivers That Run North', 'An atlas of the stubborn.'],
  ['An Owl in the Office', 'A comedy with feathers.'],
  ['The Quiet Carriage', 'Eight strangers, and one of them hums.'],
];

const PAGE = 6;

/** Finds books, page by page until the shelf ends. */
export const shelfBot: Bot = {
  answer: () => ({ text: 'Type @shelfbot and a word in any chat, and I look for books.' }),

  press: () => ({ message: 'Put on your list.', cacheTime: 0 }),

  offer(_server, query, offset) {
    const wanted = query.trim().toLowerCase();
    // The number is taken before filtering, so a book keeps it whatever the query is. An empty
    // query matches every book.
    const found = BOOKS.flatMap(([title, description], number) =>
      `${title} ${description}`.toLowerCase().includes(wanted) ? toOffer(number, title, description) : [],
    );
    // An offset that is no number counts as 0. An empty query over the 14 books gives pages from
    // 0, 6 and 12, and the last has no next offset, since 18 is past the end.
    const start = Number(offset) || 0;
    const end = start + PAGE;
    return {
      offers: found.slice(start, end),
      nextOffset: end < found.length ? String(end) : undefined,
      switchPm: start ? undefined : new Api.InlineBotSwitchPM({ text: 'Ask the librarian', startParam: 'ask' }),
    };
  },
};

function toOffer(number: number, title: string, description: string): Offer {
  return {
    shown: new Api.BotInlineResult({
      id: String(number),
      type: 'article',
      title,
      description,
      url: `https://example.org/books/${number}`,
      thumb: thumbOf(number),
    }),
    content: {
      text: `${title}\n${description}`,
      entities: [new Api.MessageEntityBold({ offset: 0, length: title.length })],
      markup: inlineButtons([callback('Add to my list', `book-${number}`)]),
    },
  };
}
