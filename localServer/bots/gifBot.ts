import { Api } from '../schema';
import type { Bot } from './bot';

const PAGE = 8;
/** The number of results that the next page shows again, as real searches sometimes do. */
const REPEATED = 2;

/** Finds GIFs: first those that fit the words, then all others. */
export const gifBot: Bot = {
  answer: () => ({ text: 'Type @gif and a word in any chat.' }),

  offer({ world }, query, offset) {
    const words = query.toLowerCase().split(/\s+/).filter(Boolean);
    const named = query === 'nothing' ? [] : [...world.animations.entries()];
    const fits = ([name]: [string, bigint]) => words.some((word) => name.includes(word));
    const found = [...named.filter(fits), ...named.filter((entry) => !fits(entry))];
    const start = Number(offset) || 0;
    const end = start + PAGE;
    return {
      gallery: true,
      nextOffset: end < found.length ? String(end - REPEATED) : undefined,
      offers: found.slice(start, end).flatMap(([, documentId]) => {
        const document = world.documents.get(documentId);
        if (!document) return [];
        return {
          shown: new Api.BotInlineMediaResult({ id: String(documentId), type: 'gif', document }),
          content: { media: new Api.MessageMediaDocument({ document }) },
        };
      }),
    };
  },
};
