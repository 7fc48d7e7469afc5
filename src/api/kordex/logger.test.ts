/*
 * Checks that the level of the first logger also limits a second one made with another level, and
 * that a %l inside a message is printed as it stands.
 */
import { expect, test, vi } from 'vitest';

import { Logger } from './logger';

test('one level holds for all loggers', () => {
  const print = vi.spyOn(console, 'log').mockReturnValue();
  const first = new Logger('warn');
  const second = new Logger('debug');
  for (const logger of [first, second]) {
    logger.debug('a');
    logger.info('b');
    logger.warn('c %l');
  }
  expect(print.mock.calls).toHaveLength(2);
  expect(print.mock.calls[0]).toEqual([
    expect.stringMatching(/^%c\[\d{4}-\d\d-\d\dT[\d:.]{12}Z\] \[WARN\] - \[c %l\]$/),
    'color : #ff00ff',
  ]);
});
