/*
 * Produces the replies of bots and of one chatty contact, each after a short wait. A bot answers
 * in one step, while the contact first reads and reacts, and posts its text after a second timer.
 * Each step has its own `server.act`, so the world may have changed since the one before.
 * Reactions and stock answers are chosen by the `uid` of the message and not by chance, so the
 * same message gets the same ones.
 */
import { behaviourOf } from '../bots';
import type { Reply } from '../bots/bot';
import type { Messenger } from '../messenger';
import { Api } from '../schema';
import { idOf, isUser, userKey } from './peers';
import { post, readUpTo } from './posting';
import { react } from './reacting';
import type { News } from './sequence';
import { addStory, currentStories } from './stories';
import { storyChanged } from './storyNews';
import type { MessageRow, PeerKey, UserRow } from './types';
import type { World } from './world';

const READING_MS = 600;
/**
 * Starts when the reading time is over, so the text arrives 600 + 1800 = 2400 ms after the
 * message.
 */
const TYPING_MS = 1800;
const BOT_MS = 300;

const ANSWERS = [
  'Good point. Tell me more!',
  'I was thinking the same thing this morning.',
  'Really? I did not expect that.',
  'Let me look it up and come back to you.',
  'Ha! That made my day.',
  'Sounds like a plan. When do we start?',
];

/** These fit questions that want a yes or no as well as all others. */
const ANSWERS_TO_QUESTIONS = [
  'Good question! Ask me again after lunch.',
  'I was about to ask you the same.',
  'That depends on the weather, like everything here.',
  'Let me sleep on it. What do you think?',
];

const REACTIONS = ['👍', '❤', '😁', '🎉'];

export function greetingOf(name: string): string {
  return `Hi ${name}! I'm Echo. Write to me whenever you like, I always answer. What are you up to today?`;
}

/** Sends new users a first message, so that they have somebody to write to. */
export function greetNewcomer(world: World, news: News, { id, firstName }: UserRow): void {
  // The first chatty user is taken. Without one, newcomers get neither a contact nor a greeting.
  const friend = [...world.users.values()].find(({ isChatty }) => isChatty);
  if (!friend) return;
  world.account(id).contacts.set(friend.id, { firstName: friend.firstName, lastName: friend.lastName });
  world.accounts.changed(id);
  post(world, news, { to: userKey(id), senderId: friend.id, text: greetingOf(firstName) });
}

/** Answers messages to bots, and to the contact that always answers, so that a single user can have a conversation. */
export function answerChattily(server: Messenger, message: MessageRow): void {
  const { world } = server;
  const { setTimer } = server.options.surroundings;
  for (const bot of botsAddressed(server, message)) {
    // The reply is worked out right away, and only its posting waits. A bot without an answer sets
    // no timer.
    const reply = behaviourOf(bot)?.answer?.(message.text, server);
    if (reply) setTimer(() => answerAs(server, bot, message, reply), BOT_MS);
  }

  const partner = isUser(message.to) ? world.user(idOf(message.to)) : undefined;
  // The second test keeps the contact from answering what it writes to itself.
  if (!partner?.isChatty || partner.id === message.senderId) return;
  const { groupedId } = message;
  // An album gets a single answer, and its reaction belongs to its first message.
  const continuesAlbum = groupedId !== undefined && world.messages.get(message.uid - 1)?.groupedId === groupedId;
  // In an album with the uids 7, 8 and 9, only 7 gets a reaction and an answer. The other two are
  // still marked as read.
  setTimer(() => {
    server.act((news) => {
      readUpTo(world, news, partner.id, userKey(message.senderId), message.ids.get(userKey(partner.id)) ?? 0);
      if (continuesAlbum) return;
      const emoticon = REACTIONS[message.uid % REACTIONS.length];
      // The message may have been deleted during the wait. Then the reaction is dropped, but the
      // answer still comes.
      if (world.messages.has(message.uid)) {
        react(world, news, message, partner.id, [new Api.ReactionEmoji({ emoticon })]);
      }
      news.tell(
        message.senderId,
        new Api.UpdateUserTyping({ userId: partner.id, action: new Api.SendMessageTypingAction() }),
      );
    });
    // The return above only leaves the callback of `act`, so the test is needed again.
    if (continuesAlbum) return;
    setTimer(() => {
      server.act((news) => {
        const text = tellStory(world, news, partner, message) ?? answerTo(message);
        post(world, news, { to: userKey(message.senderId), senderId: partner.id, text });
      });
    }, TYPING_MS);
  }, READING_MS);
}

/** In groups, bots only get commands, and none that name another bot. */
function botsAddressed({ world }: Messenger, { to, text, senderId }: MessageRow): UserRow[] {
  // Bots do not react to bots, or two of them could keep answering each other.
  if (world.user(senderId)?.isBot) return [];
  if (isUser(to)) {
    const partner = world.user(idOf(to));
    return partner?.isBot ? [partner] : [];
  }
  // "/start@tablebot" gives "tablebot". A plain "/start" gives no name and so reaches all bots in
  // the group.
  const [, name] = /^\/\w+(?:@(\w+))?/.exec(text) ?? [undefined, undefined];
  if (!text.startsWith('/')) return [];
  const bots = [...(world.group(to)?.members.keys() ?? [])].flatMap((id) => world.user(id) ?? []);
  return bots.filter(({ isBot, usernames }) => isBot && (!name || usernames.some((one) => one.name === name)));
}

function answerAs(server: Messenger, bot: UserRow, message: MessageRow, reply: Reply): void {
  const { world } = server;
  const isPrivate = isUser(message.to);
  // In a private chat, `message.to` is the bot itself, so the reply has to go to the sender.
  const to: PeerKey = isPrivate ? userKey(message.senderId) : message.to;
  server.act((news) => {
    if (isPrivate) readUpTo(world, news, bot.id, to, message.ids.get(userKey(bot.id)) ?? 0);
    // `replyToUid` stands after the spread and so overrides one in `reply`. Only answers in groups
    // refer to the message.
    post(world, news, { to, senderId: bot.id, ...reply, replyToUid: isPrivate ? undefined : message.uid });
  });
}

/** Posts a story if the message asks for one, or deletes the latest if it asks for that. */
function tellStory(world: World, news: News, { id, firstName }: UserRow, { text }: MessageRow): string | undefined {
  // The word must stand alone: "history" and "stories" do not count.
  if (!/\bstory\b/i.test(text)) return undefined;
  const peer = userKey(id);
  const latest = currentStories(world, id, peer).at(-1);
  if (/\b(delete|remove)\b/i.test(text)) {
    if (!latest) return 'There is none left.';
    // The row is only marked and stays in place, so that `storyView` can still report the story as
    // deleted.
    latest.isDeleted = true;
    storyChanged(world, news, latest);
    return 'Gone. Did you see it?';
  }
  // The new story borrows its photo from an existing one. If there is none, the caller falls back
  // to an ordinary answer.
  const example = [...world.stories.values()].find(({ media }) => media instanceof Api.MessageMediaPhoto);
  if (!example) return undefined;
  storyChanged(world, news, addStory(world, peer, { media: example.media, caption: `By request. ${firstName}` }));
  return 'There you are: a new story.';
}

function answerTo({ text, uid }: MessageRow): string {
  // Only a question mark at the very end counts. For uid 10, a question gets the third answer (10
  // % 4 = 2), and anything else the fifth (10 % 6 = 4).
  const answers = text.endsWith('?') ? ANSWERS_TO_QUESTIONS : ANSWERS;
  return answers[uid % answers.length];
}
