import { Bundles, ensureBundleLoaded } from '../../../../app/bundles';
import { lateComponent } from '../../../../app/lateComponent';
import Vexel, { useMountEffect } from '../../../../framework';
import { getActions } from '../../../../global';
import type { ContextMenuProps } from './ContextMenuContainer';

const ContextMenuContainer = lateComponent(Bundles.Extra, 'ContextMenuContainer');

/** Loads the menu when it's opened for the first time. */
const LazyContextMenu = (props: ContextMenuProps) => {
  useMountEffect(() => {
    // A user who has opened the menu doesn't need the hint about it.
    getActions().disableContextMenuHint();
    // If the menu can't be loaded, it counts as closed. Otherwise no menu could be opened on this message any more.
    ensureBundleLoaded(Bundles.Extra).catch(() => {
      props.onClose();
      props.onCloseAnimationEnd();
    });
  });

  return <ContextMenuContainer {...props} />;
};

export default LazyContextMenu;
