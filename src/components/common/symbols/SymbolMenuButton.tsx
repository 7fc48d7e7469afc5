/*
 * Renders the button for the symbol menu together with the menu itself, and decides how a press or
 * the pointer opens and closes it. The open state belongs to the owner, so the component only
 * calls `onOpen` and `onClose`. With a mouse, the menu closes when the pointer leaves the shared
 * root element; on phones and touch screens, a second press closes it. The menu reports back when
 * it has mounted and when one of its context menus opens, and both reports change how the button
 * behaves.
 */
import { lateComponent } from '../../../app/lateComponent';
import Vexel, {
  HAS_COARSE_POINTER,
  memo,
  type Ref,
  useBooleanState,
  useCloseOnMouseLeave,
  useLayoutFlags,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import Button from '../../ui/Button';
import HoverActivateButton from '../../ui/HoverActivateButton';
import Icon from '../../ui/Icon';
import Spinner from '../../ui/placeholders/Spinner';
import type { SymbolMenuProps } from './SymbolMenu';
import './SymbolMenuButton.scss';

const SymbolMenu = lateComponent('symbols', 'SymbolMenu');

/**
 * The three omitted props are supplied by the button itself. The others pass through to the menu,
 * apart from those that the button needs too.
 */
type OwnProps = Omit<SymbolMenuProps, 'containerRef' | 'onLoad' | 'onContextMenuToggle'> & {
  /** The message input to which the menu belongs. */
  inputRef: Ref<HTMLDivElement | undefined>;
  isReady: boolean;
  onOpen: () => void;
};

/** After this time, the keyboard of a phone has closed. */
const KEYBOARD_CLOSE_MS = 100;

/** The button that opens the symbol menu. The code of the menu is loaded when it's opened for the first time. */
const SymbolMenuButton = ({ inputRef, isReady, isOpen, onOpen, onClose, ...menuProps }: OwnProps) => {
  const label = useTranslateFunction()('Choose emoji, sticker or GIF');
  const { isMobile } = useLayoutFlags();
  const rootRef = usePersistentRef<HTMLDivElement>();
  // The menu sets this when it mounts. Until then, an open menu on a phone shows a spinner in the
  // button.
  const [isLoaded, markLoaded] = useBooleanState();

  // The backdrop of a context menu covers the symbol menu, which doesn't mean that the pointer has left.
  const [isContextMenuOpen, setIsContextMenuOpen] = useState(false);
  // The context menu may open after the pointer has left but before this runs, so the state is
  // checked here again.
  const closeAfterLeaving = useStableCallback(() => {
    if (!isContextMenuOpen) onClose();
  });
  const [handleMouseEnter, handleMouseLeave, markMouseInside] = useCloseOnMouseLeave(
    isOpen,
    closeAfterLeaving,
    undefined,
    isMobile || HAS_COARSE_POINTER || isContextMenuOpen,
  );

  // With a mouse, pressing the button of an open menu doesn't close it, but calls `onOpen` again.
  // The pointer is inside the root at that moment, and leaving it is what closes the menu.
  const toggle = useStableCallback(() => {
    if (isOpen && (isMobile || HAS_COARSE_POINTER)) {
      onClose();
      return;
    }
    markMouseInside();
    const input = inputRef.current;
    // The menu takes the place of the keyboard, so a focused input gives up its focus first and
    // the menu follows 100 ms later. Without a focused input there is nothing to wait for.
    if (isMobile && input && input === document.activeElement) {
      input.blur();
      setTimeout(onOpen, KEYBOARD_CLOSE_MS);
    } else {
      onOpen();
    }
  });

  return (
    <div ref={rootRef} className="SymbolMenuButton" onMouseEnter={handleMouseEnter} onMouseLeave={handleMouseLeave}>
      {isMobile ? (
        <Button
          className={joinClassNames(
            'mobile-symbol-menu-button',
            !isReady && 'not-ready',
            isOpen && (isLoaded ? 'menu-opened' : 'is-loading'),
          )}
          round
          color="translucent"
          ariaLabel={label}
          isExpanded={isOpen}
          onClick={toggle}
        >
          <Icon name="smile" />
          <Icon name="keyboard" />
          {isOpen && !isLoaded && <Spinner color="gray" />}
        </Button>
      ) : (
        <HoverActivateButton
          className={joinClassNames('symbol-menu-button', isOpen && 'activated')}
          round
          color="translucent"
          ariaLabel={label}
          hasPopup
          isExpanded={isOpen}
          onActivate={toggle}
        >
          <Icon name="smile" />
        </HoverActivateButton>
      )}
      <SymbolMenu
        {...menuProps}
        containerRef={rootRef}
        isOpen={isOpen}
        onContextMenuToggle={setIsContextMenuOpen}
        onLoad={markLoaded}
        onClose={onClose}
      />
    </div>
  );
};

export default memo(SymbolMenuButton);
