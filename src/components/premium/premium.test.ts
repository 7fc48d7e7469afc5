/*
 * Checks the helpers that decide what the Premium and boost dialogs show, without rendering
 * anything. Plain data goes in, and the returned order, numbers or language keys are compared. The
 * tests share no state that changes, so they can run in any order.
 */
import { expect, test } from 'vitest';
import type { AppBoostStatus, AppMyBoost } from '../../shared/types';
import { describeBoosts, pickBoostToReplace } from './boost/boostTexts';
import { layOutDots } from './features/sliderDots';
import { orderFeaturePages, orderFeatures } from './premiumFeatures';
import { getDiscount, getGiftMonthlyAmount } from './subscriptionPrices';

// Only `no_ads` lacks a video here, and it isn't a drawn feature either. So 13 of the 14 known
// features have pages.
test('a feature without a video has no page, and an unknown one has no row either', () => {
  const videoSections = orderFeatures(undefined).filter((feature) => feature !== 'no_ads');
  expect(orderFeaturePages(undefined, { videoSections })).toHaveLength(13);
  expect(orderFeaturePages(['stories', 'time_travel', 'no_ads'], { videoSections })).toEqual(['stories']);
  expect(orderFeatures(['stories', 'time_travel', 'no_ads'])).toEqual(['stories', 'no_ads']);
});

// The columns are the number of dots, the active index, the look of each dot, and the index of the
// first visible one. For 14 dots and index 10, six are hidden, so the start is 6.
test.each([
  [14, 10, '......smooAooo', 6],
  [13, 4, 'ooooAoms.....', 0],
  [13, 5, '.moooAoms....', 1],
  [13, 8, '....smooAoom.', 4],
  [3, 2, 'ooA', 0],
])('for %i dots and the active one at %i, these are visible: %s', (length, active, look, start) => {
  const letters = { active: 'A', hidden: '.', small: 's', medium: 'm' };
  const dots = layOutDots(length, active);
  expect([dots.looks.map((dot) => (dot ? letters[dot] : 'o')).join(''), dots.start]).toEqual([look, start]);
});

// 3000 for 6 months is 500 a month. Against 799 that saves 37.4 per cent, which is rounded up to
// 38. An equal or unknown full price gives no discount.
test('the discount of a longer period is computed from the monthly price', () => {
  const halfYear = { months: 6, amount: 3000, currency: 'USD' };
  expect([799, 500, undefined].map((full) => getDiscount(halfYear, full))).toEqual([38, undefined, undefined]);

  // The cheapest gift is the one with the lowest total, 1500 for 3 months, although 12 months cost
  // less per month. Its 500 is used when the currencies differ.
  const gifts = [{ months: 12, amount: 2999, currency: 'USD' }, halfYear, { months: 3, amount: 1500, currency: 'USD' }];
  expect(getGiftMonthlyAmount(gifts, 'USD', 799)).toBe(799);
  expect(getGiftMonthlyAmount(gifts, 'EUR', 799)).toBe(500);
  expect(getGiftMonthlyAmount([])).toBeUndefined();
});

/**
 * Without a `chatId`, the boost is free. The date defaults to the slot, so a higher slot is a
 * later boost.
 */
const boostOf = (slot: number, chatId?: string, date = slot) => ({ slot, chatId, date }) as AppMyBoost;

// In the second row, slot 1 is the oldest, but it already belongs to the channel. Of the others,
// date 5 comes before 9, so slot 3 wins.
test.each([
  ['a free one', [boostOf(1, 'other'), boostOf(2)], 2],
  ['the oldest of another channel', [boostOf(1, 'own'), boostOf(2, 'other', 9), boostOf(3, 'third', 5)], 3],
  ['none if the channel has all of them', [boostOf(1, 'own')], undefined],
  ['none before they are known', undefined, undefined],
])('the boost for a channel is %s', (_which, boosts, slot) => {
  expect(pickBoostToReplace(boosts, 'own')?.slot).toBe(slot);
});

/**
 * Puts the arguments in parentheses after the key, so that the test can cut them off again at the
 * first one.
 */
const translate = (key: string, args?: unknown) => (args === undefined ? key : `${key}(${args})`);

test.each<[string, Partial<AppBoostStatus>, title: string, description: string]>([
  [
    'before the first level',
    { boosts: 3 },
    'lng_boost_channel_title_first',
    'ChannelBoost.EnableStoriesForChannelText',
  ],
  [
    'with an own boost',
    { boosts: 3, hasMyBoost: true },
    'YouBoostedChannel2',
    'ChannelBoost.EnableStoriesMoreRequired',
  ],
  [
    'that has just reached the first',
    { level: 1, boosts: 4, currentLevelBoosts: 4, nextLevelBoosts: 8, hasMyBoost: true },
    'YouBoostedChannel2',
    'ChannelBoost.EnabledStoriesForChannelText',
  ],
  [
    'on its way to a higher one',
    { level: 2, boosts: 9, currentLevelBoosts: 8, nextLevelBoosts: 12 },
    'lng_boost_channel_title_more',
    'ChannelBoost.HelpUpgradeChannelText',
  ],
])('the dialog has the right texts for a channel %s', (_state, status, title, description) => {
  const texts = describeBoosts(translate, 'News', {
    level: 0,
    boosts: 0,
    currentLevelBoosts: 0,
    nextLevelBoosts: 4,
    boostUrl: '',
    ...status,
  });
  expect([texts.title.split('(')[0], texts.description.split('(')[0]]).toEqual([title, description]);
});
