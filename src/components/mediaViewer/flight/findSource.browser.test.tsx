/*
 * Checks that the selectors in `findSource` still match what the real components render. Each case
 * renders a component inside the ancestors that its selector needs, then expects the found element
 * to lie within the picture. For avatars it also clicks the picture and checks that the viewer is
 * opened with the same origin, so both directions agree.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { makeGlobal, makeMessage, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel, { configureFramework, type VirtualElement } from '../../../framework';
import { getActions, getGlobal, setGlobal } from '../../../global';
import '../../../actions/chats';
import '../../../actions/ui/mediaViewer';
import '../../../actions/users';
import { selectTabRecord } from '../../../global/selectors';
import { MediaViewerOrigin } from '../../../shared/enums';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import ProfileInfo from '../../common/profile/ProfileInfo';
import Media from '../../common/sharedMedia/Media';
import { findSource } from './findSource';

/**
 * An inline image, so that the elements can be shown without a request.
 */
const PICTURE = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=';

// Only `fetchMedia` is replaced; the rest of the module stays real. Images come from the memory
// lookup configured below.
vi.mock(import('../../../app/media'), async (importOriginal) => ({
  ...(await importOriginal()),
  fetchMedia: async () => undefined,
}));
configureFramework({ getMediaFromMemory: () => PICTURE });

const message = makeMessage({ id: 5, content: { photo: { id: '1', sizes: [] } } });

beforeAll(() => setUpTexts(false));

// The first value must be a key of `MediaViewerOrigin`, the second selects the element to press.
// Wrappers such as `#RightColumn` are part of the selectors under test.
test.each<[string, string, VirtualElement]>([
  ['SharedMedia', '.Media', <Media message={message} />],
  ['SearchResult', '.Media', <Media idPrefix="search-media" message={message} />],
  [
    'ProfileAvatar',
    '.ProfilePhoto',
    <div id="RightColumn">
      <ProfileInfo userId="1" canPlayVideo />
    </div>,
  ],
  [
    'SettingsAvatar',
    '.ProfilePhoto',
    <div id="Settings">
      <ProfileInfo userId="1" forceShowSelf canPlayVideo />
    </div>,
  ],
  [
    'MiddleHeaderAvatar',
    '.Avatar',
    <div className="MiddleHeader">
      <div className="Transition_slide-active">
        <PrivateChatInfo userId="1" withMediaViewer />
      </div>
    </div>,
  ],
])('the opening picture flies from the element that was clicked: %s', async (name, pressed, element) => {
  // The photo's id equals the `avatarHash` of the user, which makes it the main photo.
  const photos = [{ id: 'a', sizes: [] }];
  setGlobal(makeGlobal({ users: [makeUser({ id: '1', avatarHash: 'a', photos })] }));
  const page = renderInPage(element);
  await pageUpdated();
  const picture = page.querySelector<HTMLElement>(pressed)!;
  const origin = MediaViewerOrigin[name as keyof typeof MediaViewerOrigin];
  // `contains(null)` is false, so the check is repeated until a source is found. The id 5 only
  // matters for the two message lists, as the avatar selectors ignore it.
  await expect.poll(() => picture.contains(findSource({ origin, mediaId: message.id }) ?? null)).toBe(true);

  // In the lists of found messages, the click handler is passed in by the parent, so there is nothing to click here.
  if (picture.matches('.Media')) return;
  getActions().closeMediaViewer();
  // Both events are sent, so it doesn't matter which of them the component reacts to.
  picture.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  picture.click();
  expect(selectTabRecord(getGlobal()).mediaViewer).toMatchObject({ avatarOwnerId: '1', mediaId: 0, origin });
});
