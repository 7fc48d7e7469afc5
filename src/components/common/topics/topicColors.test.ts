/*
 * Checks the names of the topic colours against the properties of the theme.
 */
import { expect, test } from 'vitest';
import { THEME_COLORS } from '../../../app/theme/themeColors';
import { getTopicColorCssVariable, getTopicColors } from './topicColors';

test('the theme has a colour for each topic, even for unknown numbers', () => {
  // 1 isn't a key of the table and gives grey, so six known colours and grey make seven variables.
  const variables = [...getTopicColors(), 1].map(getTopicColorCssVariable);
  expect(new Set(variables).size).toBe(7);
  expect(THEME_COLORS.map(([property]) => property)).toEqual(expect.arrayContaining(variables));
});
