import type { Messenger } from '../messenger';
import { Api } from '../schema';
import { idOf, isUser, userKey } from './peers';
import { post, readUpTo } from './posting';
import type { MessageRow } from './types';

const READING_MS = 600;
const TYPING_MS = 1800;

const ANSWERS = [
  'Good point. Tell me more!',
  'I was thinking the same thing this morning.',
  'Really? I did not expect that.',
  'Let me look it up and come back to you.',
  'Ha! That made my day.',
  'Sounds like a plan. When do we start?',
];

const FORECAST = 'Today: 14 degrees, light wind, no umbrella needed. Tomorrow looks much the same.';

/** The contact that always answers, so that a single user can see a conversation. */
export function answerChattily(server: Messenger, message: MessageRow): void {
  const { world } = server;
  const { setTimer } = server.options.surroundings;
  const partner = isUser(message.to) ? world.user(idOf(message.to)) : undefined;
  if (!partner?.isChatty || partner.id === message.senderId) return;

  const chat = userKey(message.senderId);
  setTimer(() => {
    server.act((news) => {
      readUpTo(world, news, partner.id, chat, message.ids.get(userKey(partner.id)) ?? 0);
      news.tell(
        message.senderId,
        new Api.UpdateUserTyping({ userId: partner.id, action: new Api.SendMessageTypingAction() }),
      );
    });
    setTimer(() => {
      server.act((news) => {
        const text = partner.isBot ? FORECAST : answerTo(message);
        post(world, news, { to: chat, senderId: partner.id, text });
      });
    }, TYPING_MS);
  }, READING_MS);
}

function answerTo({ text, uid }: MessageRow): string {
  return text.endsWith('?') ? 'Yes, I think so.' : ANSWERS[uid % ANSWERS.length];
}
