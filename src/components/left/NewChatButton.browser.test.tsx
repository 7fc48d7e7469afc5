/*
 * Renders LeftMain in a real browser and follows the button for new chats as the pointer enters
 * and leaves the column and as the focus moves into it. The steps build on each other: the last
 * one has to start with the pointer outside and the button hidden, so that the focus alone can
 * reveal it. The class is polled because the button doesn't react at once.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeGlobal } from '../../../test/makers';
import { pageUpdated, renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel from '../../framework';
import { setGlobal } from '../../global';
import '../../actions/chats/folders/folderTabs';
import { LeftColumnContent } from '../../shared/enums';
import LeftMain from './LeftMain';
import '../../styles/index.scss';

beforeAll(() => setUpTexts(false));

test('the button for new chats appears while the pointer or the keyboard is in the chat list', async () => {
  setGlobal(makeGlobal());
  const onContentChange = vi.fn();
  // The box is 300 pixels wide, so the pointer positions at x = 400 lie outside it.
  const page = renderInPage(
    <div style="position: relative; width: 300px; height: 500px; overflow: hidden">
      <LeftMain
        content={LeftColumnContent.ChatList}
        isActive
        contactsFilter=""
        onSearchQuery={() => {}}
        onContentChange={onContentChange}
        onReset={() => {}}
      />
    </div>,
  );
  await pageUpdated();
  const button = page.querySelector('.NewChatButton')!;
  // Moves the pointer away from where the previous test left it.
  await userEvent.hover(document.body, { position: { x: 400, y: 10 } });
  // The button lingers for 250 ms after the pointer has left, so a single immediate check could
  // still find it revealed.
  await expect.poll(() => button.classList.contains('revealed')).toBe(false);

  await userEvent.hover(page.querySelector('#LeftColumn-main')!);
  await expect.poll(() => button.classList.contains('revealed')).toBe(true);
  await userEvent.click(button.querySelector('.Button')!);
  // The last item is the one for a private chat, which leads to the contacts. The mock must have
  // been called once in all, so opening the menu may not change the content.
  await userEvent.click(button.querySelector('.MenuItem:last-child')!);
  expect(onContentChange).toHaveBeenCalledExactlyOnceWith(LeftColumnContent.Contacts);

  await userEvent.hover(document.body, { position: { x: 400, y: 10 } });
  await expect.poll(() => button.classList.contains('revealed')).toBe(false);

  // The list of chats passes the focus on to the row of the open chat, as the menu button does here.
  const menuButton = page.querySelector('button')!;
  // The focus moves on while the event is still being handled. LeftMain therefore has to look at
  // the active element, not at the target of the event. A text field matches :focus-visible even
  // when a script focuses it.
  menuButton.addEventListener('focusin', () => page.querySelector('input')!.focus());
  menuButton.focus();
  await expect.poll(() => button.classList.contains('revealed')).toBe(true);
});
