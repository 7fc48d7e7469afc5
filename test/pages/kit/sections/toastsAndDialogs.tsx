/*
 * Shows toasts and dialogs the way the app does, through its global state. Each overlay writes its
 * messages into the state of the tab when it mounts, and the app's own container component then
 * renders what it finds there. Opening another overlay replaces the list it writes to.
 */
import Dialogs from '../../../../src/components/modals/Dialogs';
import Notifications from '../../../../src/components/modals/Notifications';
import Vexel, { useMountEffect } from '../../../../src/framework';
import { getGlobal, setGlobal } from '../../../../src/global';
import { writeTabState } from '../../../../src/global/reducers';
import type { AppDialog } from '../../../../src/global/types';
import { makePhoto } from '../people';
import type { KitSection } from '../section';

/**
 * Returns a component, so a dialog is written when its overlay opens and not when the section is
 * loaded.
 */
const showDialog = (dialog: AppDialog) => () => {
  // `getGlobal` runs inside the effect, so the write builds on the state at that moment. The array
  // holds one dialog, so none from before remains in it.
  useMountEffect(() => setGlobal(writeTabState(getGlobal(), { dialogs: [dialog] })));
  return <Dialogs />;
};

export default {
  title: 'Messages of the app',
  overlays: {
    Toasts: () => {
      // An effect keeps the write out of rendering. Both entries have their own `localId` to tell
      // them apart.
      useMountEffect(() =>
        setGlobal(
          writeTabState(getGlobal(), {
            notifications: [
              { localId: '1', message: 'Link copied to **clipboard** \u{1F389}', duration: 60_000 },
              {
                localId: '2',
                title: 'Two lines\nand a link',
                message: 'More about it on https://example.org/help',
                action: { action: 'dismissDialog' },
                actionText: 'Undo',
                duration: 60_000,
              },
            ],
          }),
        ),
      );
      return <Notifications />;
    },
    'Error of the server': showDialog({ message: 'SERVICE_WORKER_DISABLED', hasErrorKey: true }),
    'Slow mode': showDialog({ message: 'A wait of 9 seconds is required', isSlowMode: true }),
    'Invite to a group': showDialog({
      hash: 'hash',
      title: 'The very long name of a club that reads one book a month and eats cake every time',
      about: 'One book a month.\nCake every time.',
      participantsCount: 1431,
      photo: makePhoto('1040', 320),
    }),
    'Phone number for a bot': showDialog({
      phoneNumber: '12025550101',
      firstName: 'Ada',
      messageList: { chatId: '1', threadId: -1, type: 'thread' },
    }),
    'Invite to a closed channel': showDialog({
      hash: 'hash',
      title: 'Lighthouses',
      isChannel: true,
      isRequestNeeded: true,
      participantsCount: 1,
    }),
  },
} satisfies KitSection;
