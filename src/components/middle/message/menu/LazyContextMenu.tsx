import { Bundles, ensureBundleLoaded } from '../../../../app/bundles';
import { lateComponent } from '../../../../app/lateComponent';
import Vexel, { useMountEffect } from '../../../../framework';
import { getActions } from '../../../../global';
import type { ContextMenuProps } from './ContextMenuContainer';

const ContextMenuContainer = lateComponent(Bundles.Extra, 'ContextMenuContainer');

/** Has the menu loaded when it is first asked for. */
const LazyContextMenu = (props: ContextMenuProps) => {
  useMountEffect(() => {
    // Who has found the menu need not be told of it.
    getActions().disableContextMenuHint();
    // Without a network the message must not wait for ever, or nothing would open on it again.
    ensureBundleLoaded(Bundles.Extra).catch(() => {
      props.onClose();
      props.onCloseAnimationEnd();
    });
  });

  return <ContextMenuContainer {...props} />;
};

export default LazyContextMenu;
