/*
 * Renders whole messages with extreme or contradictory content in a real browser and measures the
 * result. Each row of the table gives a title and the fields that replace those of an ordinary
 * message. One test body then renders each message in a narrow list and checks that nothing sticks
 * out, that something is visible and that no error was logged.
 */
import '../../../../styles/index.scss';
import { beforeAll, expect, test, vi } from 'vitest';
import { makeListContext } from '../../../../../test/listContext';
import { makeChat, makeGlobal, makeMessage, makeSticker, makeUser } from '../../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../../test/page';
import { setUpTexts } from '../../../../../test/texts';
import Vexel from '../../../../framework';
import { setGlobal } from '../../../../global';
import '../../../../actions/messages';
import '../../../../actions/stickers';
import type { AppGeoPoint, AppMessage, AppPoll } from '../../../../shared/types';
import Message from '../Message';

const CHAT = makeChat();
/**
 * 4900 letters without a space, so a line can break only where the styles allow a break inside a
 * word.
 */
const ENDLESS = 'endless'.repeat(700);
/**
 * The latitude is beyond the limit of 90 degrees, the longitude isn't a number, and the radius is
 * one more than the largest signed 32-bit integer.
 */
const NOWHERE: AppGeoPoint = { lat: 999, long: Number.NaN, accessHash: '', accuracyRadius: 2 ** 31 };

beforeAll(() => setUpTexts(false));

/**
 * `summary` is spread last, so a row can replace the endless question and the empty list of
 * answers.
 */
const makePoll = (summary: Partial<AppPoll['summary']>, results: AppPoll['results'] = {}): AppPoll => ({
  id: '1',
  summary: { question: ENDLESS, answers: [], ...summary },
  results,
});

/**
 * Listing this object twice gives a poll two answers with the same `option`, so the option can't
 * tell them apart.
 */
const NO_ANSWER = { text: '', option: '' };

// The numbers are chosen to upset calculations. With 2 ** 31 votes from a single voter, a plain
// share would be 214,748,364,800 percent. Media of width 1 and height 0 have no finite aspect
// ratio. Thirty buttons in one row of 344 px leave less than 12 px for each, whatever their text.
test.each<[string, Partial<AppMessage>]>([
  ['a poll without answers', { content: { poll: makePoll({ quiz: true, closePeriod: 2 ** 31, closeDate: 1 }) } }],
  ['a poll of equal answers', { content: { poll: makePoll({ answers: [NO_ANSWER, NO_ANSWER] }) } }],
  [
    'votes for an answer that is not there',
    {
      content: {
        poll: makePoll(
          { closed: true, answers: [{ text: ENDLESS, option: 'a' }, NO_ANSWER] },
          { totalVoters: 1, results: [{ option: 'a', votersCount: 2 ** 31 }] },
        ),
      },
    },
  ],
  ['a place that is not on this earth', { content: { location: { type: 'geo', geo: NOWHERE } } }],
  [
    'a live place that never ends',
    { content: { location: { type: 'geoLive', geo: NOWHERE, period: 2 ** 31 - 1, heading: -9999 } } },
  ],
  [
    'a venue with an endless name',
    {
      content: {
        location: {
          type: 'venue',
          geo: NOWHERE,
          title: ENDLESS,
          address: ENDLESS,
          provider: '',
          venueId: '',
          venueType: 'constructor',
        },
      },
    },
  ],
  ['a contact without a name', { content: { contact: { firstName: '', lastName: '', phoneNumber: '', userId: '0' } } }],
  [
    'a contact with an endless name and number',
    { content: { contact: { firstName: ENDLESS, lastName: ENDLESS, phoneNumber: '1'.repeat(500), userId: '7' } } },
  ],
  [
    'a game without a picture',
    { content: { game: { id: '1', accessHash: '', shortName: '', title: ENDLESS, description: ENDLESS } } },
  ],
  [
    'a price in no currency',
    { content: { invoice: { title: ENDLESS, text: ENDLESS, amount: Number.MAX_SAFE_INTEGER, currency: 'no money' } } },
  ],
  [
    'locked media without a size',
    { content: { invoice: { title: '', text: '', amount: -1, currency: '', extendedMedia: { width: 1, height: 0 } } } },
  ],
  [
    'locked media of one long line',
    {
      content: {
        invoice: { title: '', text: '', amount: 1, currency: 'EUR', extendedMedia: { width: 1, height: 1e9 } },
      },
    },
  ],
  [
    'a giveaway in countries that are none',
    {
      content: {
        giveaway: {
          channelIds: ['-1', CHAT.id],
          months: -1,
          quantity: 0,
          untilDate: 2 ** 31 - 1,
          countries: ['', 'no', 'ZZ', ENDLESS],
          prizeDescription: ENDLESS,
        },
      },
    },
  ],
  ['a sticker without height', { content: { sticker: makeSticker({ width: 512, height: 0 }) } }],
  ['a sticker of one long line', { content: { sticker: makeSticker({ width: 1, height: 1e6 }) } }],
  [
    'a call that has lasted less than nothing',
    { content: { action: { type: 'other', text: '', phoneCall: { isOutgoing: false, duration: -1 } } } },
  ],
  ['a voice message of no length and without a wave', { content: { voice: { id: '1', duration: 0 } } }],
  ['a voice message of an empty wave', { content: { voice: { id: '1', duration: -1, waveform: [] } } }],
  [
    'a song with an endless name',
    {
      content: {
        audio: { id: '1', fileName: '', size: -1, mimeType: '', duration: 2 ** 31, title: ENDLESS, performer: ENDLESS },
      },
    },
  ],
  [
    'a round video without a size',
    { content: { video: { id: '1', mimeType: '', duration: 0, fileName: '', size: 0, isRound: true } } },
  ],
  [
    'reactions that nobody knows',
    {
      reactions: {
        results: [{ emoticon: ENDLESS }, { emoticon: '' }, { documentId: '1' }].map((reaction) => ({
          reaction,
          count: 2 ** 31,
        })),
        recentReactions: [{ peerId: '404', reaction: { emoticon: '' }, addedDate: 0 }],
      },
    },
  ],
  [
    'a row with too many buttons',
    { inlineButtons: [[], Array.from({ length: 30 }, () => ({ type: 'command', text: ENDLESS }))] },
  ],
])('%s stays in its bubble', async (_, fields) => {
  // The sender needs a record here, since the message is rendered with an avatar and a sender
  // name.
  setGlobal(makeGlobal({ users: [makeUser({ id: '2' })], chats: [CHAT], currentUserId: '1' }));
  // Spying again on a method that is already spied on returns the same spy, so calls from earlier
  // rows have to be cleared.
  const errors = vi.spyOn(console, 'error').mockClear();
  const page = renderInPage(
    <div className="MessageList" style="width: 344px">
      <Message
        message={makeMessage({ senderId: '2', ...fields })}
        list={makeListContext()}
        appearanceOrder={0}
        isJustAdded={false}
        isLastInList
        withAvatar
        withSenderName
        isFirstInGroup
        isLastInGroup
        isFirstInDocumentGroup={false}
        isLastInDocumentGroup={false}
      />
    </div>,
  );
  // Sizes are only meaningful after the page has been updated.
  await pageUpdated();

  const wrapper = page.querySelector<HTMLElement>('.message-content-wrapper')!;
  // `scrollWidth` exceeds `clientWidth` if the content overflows: 500 px of content in a wrapper
  // of 344 px fails here.
  expect(wrapper.scrollWidth).toBeLessThanOrEqual(wrapper.clientWidth);
  // A wrapper that has itself grown to 500 px would pass the check above, so its own width is
  // compared with that of the list.
  expect(wrapper.clientWidth).toBeLessThanOrEqual(344);
  // An empty or collapsed bubble would fit any width. The minimum height rules that out.
  expect(wrapper.clientHeight).toBeGreaterThan(20);
  // Catches problems that are logged while the layout still looks right.
  expect(errors).not.toHaveBeenCalled();
});
