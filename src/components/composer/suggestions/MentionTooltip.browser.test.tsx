/*
 * Renders the suggestions for 200 people in a real browser, and checks that rows are added in
 * steps. The keyboard is used from an editable element beside the list, as in the composer.
 */
import '../../../styles/index.scss';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeGlobal, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { range } from '../../../../test/range';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { setGlobal } from '../../../global';
import type { AppUser } from '../../../shared/types';
import MentionTooltip from './MentionTooltip';

test('a large group shows its first members, and the others while the user scrolls', async () => {
  await setUpTexts(false);
  const users = range(1, 200).map((id) => makeUser({ id: String(id) }));
  setGlobal(makeGlobal({ users }));
  // Returns true only for user 190, so the last assertion tells whom Enter inserted.
  const insert = vi.fn((user: AppUser) => user.id === '190');
  const container = renderInPage(
    <>
      <div className="input" contentEditable />
      <MentionTooltip isOpen filteredUsers={users} onInsertUserName={insert} onClose={vi.fn()} />
    </>,
  );
  await pageUpdated();
  const list = container.querySelector('.MentionTooltip')!;
  const getRows = () => list.querySelectorAll('.ListItem');
  // The first step has 50 rows, and the limit leaves some room.
  expect(getRows().length).toBeLessThan(100);

  container.querySelector<HTMLElement>('.input')!.focus();
  await userEvent.keyboard('{ArrowUp}');
  await pageUpdated();
  expect(getRows().length).toBeLessThan(200);
  expect(list.querySelector('.focus')).not.toBeNull();

  // One scroll to the end adds only one batch, so the scrolling is repeated with the new height.
  // From 50 rows, three batches of 50 are needed.
  await vi.waitFor(() => {
    list.scrollTop = list.scrollHeight;
    expect(getRows()).toHaveLength(200);
  });

  // The text may already mean somebody whose row isn't there yet.
  await userEvent.keyboard('{Enter}');
  expect(insert).toHaveLastReturnedWith(true);
});
