/*
 * Deletes messages of one chat and checks each kind of search in a tab, including results of
 * another chat that have the same message ids.
 */
import { expect, test } from 'vitest';
import { makeGlobal, makeTab } from '../../../test/makers';
import { removeFoundMessages } from '.';

test('deleted messages are removed from search results, and others stay', () => {
  const results = { foundIds: [9, 7, 5], totalCount: 30, nextOffsetId: 5 };
  const tab = makeTab({
    globalSearch: { resultsByType: { media: { foundIds: ['-1_7', '-12_7', '-1_5'], totalCount: 3 } } },
    localTextSearch: {
      byChatThreadKey: { '-1_-1': { isActive: true, results }, '-12_-1': { isActive: true, results } },
    },
    localMediaSearch: { byChatThreadKey: { '-1_4': { resultsByType: { media: results, links: { foundIds: [8] } } } } },
  });
  const global = makeGlobal({ byTabId: { [tab.id]: tab } });

  // Chat -1 loses 7 and 9, so a total of 30 becomes 28. Chat -12 keeps both, although its keys
  // also begin with '-1'.
  const changed = removeFoundMessages(global, '-1', [7, 9]).byTabId[tab.id];
  const left = { foundIds: [5], totalCount: 28, nextOffsetId: 5 };
  expect(changed.globalSearch.resultsByType).toEqual({ media: { foundIds: ['-12_7', '-1_5'], totalCount: 2 } });
  expect(changed.localTextSearch.byChatThreadKey).toMatchObject({ '-1_-1': { results: left }, '-12_-1': { results } });
  expect(changed.localMediaSearch.byChatThreadKey['-1_4'].resultsByType).toEqual({
    media: left,
    links: { foundIds: [8] },
  });
  // Message 6 is in no result, so not even a copy is made.
  expect(removeFoundMessages(global, '-1', [6])).toBe(global);
});
