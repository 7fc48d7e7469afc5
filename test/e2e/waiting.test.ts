/*
 * Checks messages that reach the other person later or lead him somewhere: one that is scheduled,
 * moved and then sent at once, and one that mentions a group. Two accounts are signed in on pages
 * that all tests share. Dev's page stays in the chat with Ada from the start, so the first test
 * can see there both that nothing came too early and that the message came in the end.
 */
import { expect, test } from 'vitest';
import { chooseInMenu, findChat, findInput, findMessage, openChat, write } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada, dev] = await signInAll(client, '+12025550101', '+12025550104');
await openChat(dev, 'Ada Winter');

test('a scheduled message can be moved to another time, or sent at once', async () => {
  await openChat(ada, 'Dev Okafor');
  await findInput(ada).click();
  await ada.keyboard.type('Happy birthday');
  // The ways to send later are in the menu that a right click on the send button opens.
  await ada.getByRole('button', { name: 'Send message' }).click({ button: 'right' });
  await ada.getByRole('menuitem', { name: 'Schedule Message' }).click();
  const chooseDay = async (day: string) => {
    const title = ada.locator('.CalendarModal .modal-title');
    const month = await title.innerText();
    await ada.getByRole('button', { name: 'Next month' }).click();
    // Waits for the next month, since the days move with it and the click would hit another one.
    await expect.poll(() => title.innerText()).not.toBe(month);
    // The space before the day and the end after it make the number match as a whole: 14 fits a
    // name that ends in " 14", but not one that ends in "114" or "14th".
    await ada.getByRole('radio', { name: new RegExp(` ${day}$`) }).check();
    // The button names the chosen time, so finding it with this day also shows that the calendar
    // took the choice.
    await ada.getByRole('button', { name: new RegExp(`^Send on .* ${day},`) }).click();
  };
  await chooseDay('14');

  await ada.getByRole('button', { name: 'Open scheduled messages' }).click();
  await ada.getByText(/^Scheduled for .* 14/).waitFor();
  await chooseInMenu(ada, 'Happy birthday', 'Reschedule');
  await chooseDay('15');
  await ada.getByText(/^Scheduled for .* 15/).waitFor();
  // Moving the message must not deliver it. The other page has its chat open and would show it.
  expect(await findMessage(dev, 'Happy birthday').count()).toBe(0);

  // The menu of the first choice may still be fading out, and the next step would then find two
  // menus or the wrong one.
  await ada.locator('.MessageContextMenu').waitFor({ state: 'detached' });
  await chooseInMenu(ada, 'Happy birthday', 'Send Now');
  await findMessage(dev, 'Happy birthday').waitFor();
  await ada.getByText(/^Scheduled for/).waitFor({ state: 'detached' });
});

test('a group that a message mentions can be joined', async () => {
  await openChat(ada, 'Dev Okafor');
  await write(ada, 'Come to @book_circle');
  await findMessage(dev, 'Come to').getByText('@book_circle').click();
  const join = dev.getByRole('button', { name: 'Join Group' });
  await join.click();
  // The button goes away once the user is a member, and only then is there a group to write to.
  await join.waitFor({ state: 'detached' });
  await write(dev, 'Hello everybody');
  await findChat(ada, 'Book Circle').getByText('Hello everybody').waitFor();
  await findChat(dev, 'Book Circle').waitFor();
});
