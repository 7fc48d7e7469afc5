/*
 * Tests the folder screens in a real browser: the path back from a screen, the return after
 * saving, and the creation of a link for a changed folder. The tests run the real actions and
 * components, while `answerCalls` supplies the answers of the API. `rename` brings the editor into
 * a changed state, from which the last two tests go on.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import '../../../actions/chats';
import '../../../actions/chats/folders/folderEditor';
import '../../../actions/chats/folders/folderLinks';
import Vexel, { useState } from '../../../framework';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { SettingsScreens } from '../../../shared/enums';
import type { AppChatFolder } from '../../../shared/types';
import { getScreenPath } from '../../common/screens/screenTable';
import Settings from '../Settings';
import { FOLDER_SCREENS } from './screens';

const { Main, Folders, FoldersCreateFolder, FoldersEditFolder, FoldersIncludedChats, FoldersShare } = SettingsScreens;
const folder: AppChatFolder = { id: 3, title: 'Work', includedChatIds: ['-1001'], excludedChatIds: [] };
const actions = getActions();

beforeAll(() => setUpTexts(false));
// Each test starts with fresh answers and a fresh global state, as the tests change both.
beforeEach(() => {
  answerCalls();
  setGlobal(
    makeGlobal({
      chats: [makeChat({ id: '-1001', isCreator: true })],
      chatFolders: { byId: { 3: folder }, orderedIds: [0, 3], invites: {} },
    }),
  );
});

test('the way back depends on whether the folder is new, and on where it was opened', () => {
  const getPath = (screen: SettingsScreens) => getScreenPath(FOLDER_SCREENS, screen, getGlobal());
  // No folder has been opened in the editor yet, so the path leads through the screen for a new
  // one.
  expect(getPath(FoldersIncludedChats)).toEqual([Main, Folders, FoldersCreateFolder, FoldersIncludedChats]);
  actions.foldersDispatch({ type: 'editFolder', payload: folder });
  expect(getPath(FoldersIncludedChats)).toEqual([Main, Folders, FoldersEditFolder, FoldersIncludedChats]);

  const share = (isFromSettings: boolean) => {
    // This replaces all tab records, including the editor state from the dispatch above. The path
    // below therefore depends on the share state.
    const tab = makeTab({ shareFolderScreen: { folderId: 3, isFromSettings } });
    setGlobal({ ...getGlobal(), byTabId: { [tab.id]: tab } });
  };
  share(true);
  expect(getPath(FoldersShare)).toEqual([Main, Folders, FoldersEditFolder, FoldersShare]);
  share(false);
  expect(getPath(FoldersShare)).toEqual([FoldersShare]);
  // `isFromSettings` has no effect on other screens.
  expect(getPath(Folders)).toEqual([Main, Folders]);
});

/** Opens the editor of a folder, and enters a new name. */
async function rename() {
  actions.foldersDispatch({ type: 'editFolder', payload: folder });
  // Collects the screen of each render, so the last entry is the current one.
  const screens: SettingsScreens[] = [];
  const Column = () => {
    const [screen, setScreen] = useState(FoldersEditFolder);
    screens.push(screen);
    return (
      <Settings currentScreen={screen} isActive shouldSkipTransition onScreenSelect={setScreen} onReset={() => {}} />
    );
  };
  const page = renderInPage(<Column />);
  await userEvent.fill(page.querySelector('input')!, 'Office hours');
  // The change reaches the global state after the input event, so the test waits for it before it
  // goes on.
  await expect.poll(isTouched).toBe(true);
  return { page, screens };
}

/**
 * `makeTab()` is only called for its id here, which is the same as that of the tab in the global
 * state.
 */
const isTouched = () => getGlobal().byTabId[makeTab().id].foldersState!.isTouched;

test.each([
  ['stays', false],
  ['goes back at once', true],
])('a user who %s after saving returns to the list of folders, and no further', async (_, isInHurry) => {
  answerCalls({ editChatFolder: async () => true });
  const { page, screens } = await rename();
  await userEvent.click(page.querySelector('[aria-label="Save changes"]')!);
  // Once the folder is no longer touched, it has been saved, and the delay before the editor
  // closes has begun. The hasty user goes back within that delay.
  await expect.poll(isTouched).toBe(false);
  // A simulated mouse would wait for the button to stand still, and by then the list may have opened.
  if (isInHurry) page.querySelector<HTMLElement>('[aria-label="Go back"]')!.click();
  await expect.poll(() => screens.at(-1)).toBe(Folders);
});

test('a link is created after the changes of the folder are saved', async () => {
  // The promise stays open until the test calls `store`, which makes it possible to look at the
  // state in the middle of saving.
  let store: () => void;
  answerCalls({
    editChatFolder: () =>
      new Promise((resolve) => {
        store = () => resolve(true);
      }),
  });
  const { page, screens } = await rename();
  // The links are the last section of the editor, so this is the row that creates a link and not
  // one that adds chats.
  await userEvent.click(page.querySelector('section:last-of-type .adds-more .ListItem-button')!);
  await expect.poll(() => getCalls('editChatFolder')).toHaveLength(1);
  // The folder is still being saved at this point, so no link may have been requested.
  expect(getCalls('createChalistInvite')).toEqual([]);
  store!();
  await expect.poll(() => getCalls('createChalistInvite')).toHaveLength(1);
  expect(getGlobal().chatFolders.byId[3].title).toBe('Office hours');
  expect(screens.at(-1)).toBe(FoldersShare);
});
