/*
 * Shows list rows as in settings and profiles, and an overlay that opens the context menu of one
 * of them. The overlay finds its row by position in the document, so the examples must be on the
 * page and the order of `Rows` matters.
 */
import ListItem, { type ContextMenuAction } from '../../../../src/components/ui/lists/ListItem';
import Vexel, { useDeferredEffect } from '../../../../src/framework';
import type { KitSection } from '../section';

const ignore = () => undefined;

/**
 * Has one entry of each kind: ordinary, without a handler, a separator without a title, and
 * destructive.
 */
const ACTIONS: ContextMenuAction[] = [
  { title: 'Open in new tab', icon: 'open-in-new-tab', handler: ignore },
  { title: 'Pin', icon: 'pin', handler: ignore },
  { title: 'Mute', icon: 'mute' },
  { isSeparator: true },
  { title: 'Delete chat', icon: 'delete', destructive: true, handler: ignore },
];

/**
 * The language row is the only one with `contextActions` and must remain the fourth button, since
 * the overlay below counts to it. Put new rows after it, or change that index too.
 */
const Rows = () => (
  <div className="column custom-scroll">
    <ListItem icon="settings" onClick={ignore}>
      General settings
    </ListItem>
    <div data-state="hover">
      <ListItem icon="lock" onClick={ignore}>
        Privacy and security
      </ListItem>
    </div>
    <ListItem icon="data" focus onClick={ignore}>
      Data and storage
    </ListItem>
    <ListItem icon="language" secondaryIcon="more" secondaryIconLabel="More" contextActions={ACTIONS}>
      Language
    </ListItem>
    <ListItem icon="phone" multiline ripple onClick={ignore}>
      <span className="title">+49 170 000 0000</span>
      <span className="subtitle">Phone</span>
    </ListItem>
    <ListItem icon="info" multiline isStatic>
      <span className="title">
        Writes about ships, bridges and the people who build them; answers every letter, though rarely on the same day
      </span>
      <span className="subtitle">Bio</span>
    </ListItem>
    <ListItem icon="folder" narrow onClick={ignore}>
      Narrow
    </ListItem>
    <ListItem icon="user" disabled onClick={ignore}>
      Disabled
    </ListItem>
    <ListItem icon="delete" destructive onClick={ignore}>
      Log out
    </ListItem>
  </div>
);

export default {
  title: 'Rows',
  examples: { 'As in settings and profiles': Rows },
  overlays: {
    'Context menu': () => {
      useDeferredEffect(() => {
        // The index counts from 0 over the whole document: settings, lock, data, language. A
        // section with such rows placed earlier on the page would shift it.
        const row = document.querySelectorAll('.ListItem-button')[3];
        const { left, top } = row.getBoundingClientRect();
        // The menu is opened at the pointer, so the event needs a position inside the row. With
        // the row's corner at 16 and 200, the click lands at 76 and 220. It bubbles so that
        // handlers higher up receive it.
        row.dispatchEvent(new MouseEvent('contextmenu', { clientX: left + 60, clientY: top + 20, bubbles: true }));
      }, []);
      return undefined;
    },
  },
} satisfies KitSection;
