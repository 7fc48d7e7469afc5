/*
 * Shows a menu behind its button and, as an overlay, two menus that are already open. The same
 * `Items` fill all three, so differences between them come from the props of the menu and not from
 * its contents.
 */
import DropdownMenu from '../../../../src/components/ui/menus/DropdownMenu';
import Menu from '../../../../src/components/ui/menus/Menu';
import MenuItem from '../../../../src/components/ui/menus/MenuItem';
import MenuSeparator from '../../../../src/components/ui/menus/MenuSeparator';
import Vexel, { type VexelNode } from '../../../../src/framework';
import type { KitSection } from '../section';

const ignore = () => undefined;

/**
 * Two entries are wrapped in elements with `data-state` to appear hovered and focused on
 * screenshots. The others cover a character as icon, a disabled entry, a text that wraps and a
 * destructive entry.
 */
const Items = () => (
  <>
    <MenuItem icon="pin" onClick={ignore}>
      Pin
    </MenuItem>
    <div data-state="hover">
      <MenuItem icon="mute" onClick={ignore}>
        Mute
      </MenuItem>
    </div>
    <div data-state="focus focus-visible">
      <MenuItem icon="archive" onClick={ignore}>
        Archive
      </MenuItem>
    </div>
    <MenuItem icon="👍" isCharIcon onClick={ignore}>
      React
    </MenuItem>
    <MenuItem icon="lock" disabled>
      Not for you
    </MenuItem>
    <MenuSeparator />
    <MenuItem withWrap icon="info" onClick={ignore}>
      A long explanation that takes more than a single line in here
    </MenuItem>
    <MenuItem icon="delete" destructive onClick={ignore}>
      Delete
    </MenuItem>
  </>
);

/**
 * The outer box reserves the space, because a menu positioned absolutely would take none and the
 * two would overlap. The inner box is `relative`, so such a menu is placed from there and not from
 * the page.
 */
const Anchor = ({ children }: { children: VexelNode }) => (
  <div style="width: 15rem; height: 24rem">
    <div style="position: relative">{children}</div>
  </div>
);

export default {
  title: 'Menus',
  examples: {
    'With its button': () => (
      <div className="row">
        <DropdownMenu>
          <Items />
        </DropdownMenu>
      </div>
    ),
  },
  overlays: {
    // `noCloseOnBackdrop` goes with the constant `isOpen`, as no handler here could close the
    // menus. The first has a footer and the second sets `noCompact`; the gradient behind them
    // shows how far they let the background through.
    Open: () => (
      <div className="row" style="background: linear-gradient(90deg, #7a9, #a79)">
        <Anchor>
          <Menu isOpen noCloseOnBackdrop footer="Read yesterday at 12:30">
            <Items />
          </Menu>
        </Anchor>
        <Anchor>
          <Menu isOpen noCloseOnBackdrop noCompact>
            <Items />
          </Menu>
        </Anchor>
      </div>
    ),
  },
} satisfies KitSection;
