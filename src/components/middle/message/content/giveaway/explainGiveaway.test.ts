/*
 * Checks the last two paragraphs of the explanation for running and finished giveaways. A stub
 * replaces the translations and returns the shortened key with the last value filled in, so each
 * expected string shows which text was chosen and what ended it.
 */
import { expect, test } from 'vitest';
import { makeChat, makeGlobal } from '../../../../../../test/makers';
import type { TranslateFunction } from '../../../../../shared/translateFunction';
import type { AppGiveaway, AppGiveawayInfo, AppGiveawayResults } from '../../../../../shared/types';
import { explainGiveaway } from './explainGiveaway';

const CHAT = makeChat({ title: 'Staff' });
const GIVEAWAY: AppGiveaway = { channelIds: ['-1', '-2', '-3'], months: 3, quantity: 5, untilDate: 1 };
/**
 * With one channel there are no others to count, which selects the singular texts. The three
 * channels above give a count of 2.
 */
const ALONE = { ...GIVEAWAY, channelIds: ['-1'] };
/**
 * Has neither `channelIds` nor `quantity`, the two properties by which the code recognizes an
 * announcement.
 */
const RESULTS: AppGiveawayResults = {
  months: 3,
  untilDate: 1,
  launchMessageId: 1,
  channelId: '-1',
  unclaimedCount: 0,
  winnerIds: [],
  winnersCount: 2,
};
const results = { type: 'results', startDate: 0, finishDate: 1, winnersCount: 2, activatedCount: 0 } as const;
const active = { type: 'active', startDate: 0 } as const;

/** Returns the key of each text with the last value that is filled in. */
const translate = ((key, args) =>
  `${key.replace(/^BoostingGiveaway|^Chat\.Giveaway\.Info\./, '')} ${[args].flat().at(-1)}`) as TranslateFunction;

// For a running giveaway the last two texts are the drawing and the participation; for results
// they are the main text and the drawing. In "HowItWorksTextEnd Months 3" the stub ran twice: the
// duration became "Months 3" and was then the last value of the main text.
test.each<[AppGiveaway | AppGiveawayResults, AppGiveawayInfo, string[]]>([
  [GIVEAWAY, { ...active, isParticipating: true }, ['HowItWorksSubTextSeveral 2', 'ParticipatingMany 2']],
  [ALONE, { ...active, isParticipating: true }, ['HowItWorksSubText 0', 'Participating News']],
  [ALONE, { ...active, adminDisallowedChatId: CHAT.id }, ['HowItWorksSubText 0', 'NotEligibleAdmin Staff']],
  [RESULTS, results, ['HowItWorksTextEnd Months 3', 'HowItWorksSubTextEnd 0']],
  [
    RESULTS,
    { ...results, activatedCount: 1 },
    ['HowItWorksTextEnd Months 3', 'HowItWorksSubTextEnd 0 UsedLinksPlural 1'],
  ],
])('%j with the info %j is explained', (giveaway, info, expected) => {
  // The chat has to be in the global state, because the admin case looks up its title by id.
  const global = makeGlobal({ chats: [CHAT] });
  expect(explainGiveaway(translate, { giveaway, info, title: 'News', global }).slice(-2)).toEqual(expected);
});
