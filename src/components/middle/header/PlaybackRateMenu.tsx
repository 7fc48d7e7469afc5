/*
 * Lets the user change the speed of the audio player with a button and a menu. Both end in one
 * function, which stores the real rate together with a flag that tells whether it is applied. The
 * rate therefore survives while normal speed is in use, and the next press can bring it back. The
 * menu has three independent reasons to be open (hover, the arrow key and the context menu), and
 * closing has to clear all of them.
 */
import Vexel, {
  useBooleanState,
  useContextMenuTrigger,
  useLayoutFlags,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import type { AudioPlayerState } from '../../../global/types/tabState/media';
import { joinClassNames } from '../../../shared/classNames';
import Button from '../../ui/Button';
import { isPointerResting } from '../../ui/helpers/restingPointer';
import Menu from '../../ui/menus/Menu';
import MenuItem from '../../ui/menus/MenuItem';

/**
 * The real playback rates by the rates on the labels. "2x" is a bit slower than that, so that speech can still be
 * understood.
 */
const AUDIO_PLAYBACK_RATES = new Map([
  [0.5, 0.66],
  [0.75, 0.8],
  [1, 1],
  [1.5, 1.4],
  [2, 1.8],
]);
const FAST = 2;
/** A Cyrillic letter that looks like an X and is as high as the digits. */
const TIMES_SIGN = '\u0425';
/**
 * By the length of the label including the sign: "1.5" gives 4 characters and "0.75" gives 5.
 * Shorter labels such as "2" with the sign get no extra class.
 */
const LABEL_CLASS_NAMES = new Map([
  [4, 'small'],
  [5, 'tiny'],
]);

/** A press switches between normal speed and the last chosen rate. A menu offers all rates. */
const PlaybackRateMenu = ({ player }: { player: AudioPlayerState }) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const { isTouchScreen } = useLayoutFlags();
  const [isHovered, enter, leave] = useBooleanState();
  const [isOpenedByKey, openByKey, closeByKey] = useBooleanState();
  const { isContextMenuOpen, handleContextMenu, handleContextMenuClose, handleContextMenuHide } =
    useContextMenuTrigger(ref);
  // One remaining reason keeps the menu open.
  const isOpen = isHovered || isOpenedByKey || isContextMenuOpen;

  const { playbackRate, isPlaybackRateActive = false } = player;
  // Goes back from the real rate to the one on the label, so a stored 1.8 gives 2. A rate that
  // isn't in the map gives undefined.
  const storedValue = Array.from(AUDIO_PLAYBACK_RATES.keys()).find(
    (value) => AUDIO_PLAYBACK_RATES.get(value) === playbackRate,
  );

  // Expects a key of the map. Normal speed is never stored as active: choosing 1 in the menu turns
  // the flag off, whatever isActive says.
  function choose(value: number, isActive = true) {
    getActions().setAudioPlayerPlaybackRate({
      playbackRate: AUDIO_PLAYBACK_RATES.get(value)!,
      isPlaybackRateActive: isActive && value !== 1,
    });
  }

  const close = useStableCallback(() => {
    leave();
    closeByKey();
    handleContextMenuClose();
  });

  // Browsers can also fire this event when an element appears under a pointer that hasn't moved,
  // and that alone shouldn't open the menu.
  const handleMouseEnter = useStableCallback((event: MouseEvent) => {
    if (!isPointerResting(event)) enter();
  });

  // Starting from 1 and inactive, the first press stores 1.8 as active. The second keeps 1.8 but
  // makes it inactive, and the third activates it again.
  const toggle = useStableCallback(() => {
    close();
    const value = storedValue ?? 1;
    choose(value === 1 && !isPlaybackRateActive ? FAST : value, !isPlaybackRateActive);
  });

  // While the menu is open, the key is left alone. Otherwise its default, scrolling, is prevented.
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (event.key !== 'ArrowDown' || isOpen) return;
    event.preventDefault();
    openByKey();
  });

  // With nothing but normal speed stored, the label shows the rate that a press would turn on.
  const value = storedValue === undefined || storedValue === 1 ? FAST : storedValue;
  const label = `${value}${TIMES_SIGN}`;
  return (
    <div
      ref={ref}
      className="playback-wrapper"
      onKeyDown={handleKeyDown}
      onContextMenu={handleContextMenu}
      onMouseEnter={isTouchScreen ? undefined : handleMouseEnter}
    >
      <Button
        round
        size="smaller"
        color="translucent"
        className={joinClassNames('playback-button', isPlaybackRateActive && 'applied', isOpen && 'on-top')}
        ariaLabel={`${translate('Playback Rate')}: ${value}x`}
        isPressed={isPlaybackRateActive}
        onClick={toggle}
      >
        <span className={joinClassNames('playback-button-inner', LABEL_CLASS_NAMES.get(label.length))}>{label}</span>
      </Button>
      <Menu
        containerRef={ref}
        className="playback-rate-menu"
        isOpen={isOpen}
        ariaLabel={translate('Playback Rate')}
        positionX={translate.isRtl ? 'left' : 'right'}
        positionY="top"
        autoClose
        onClose={close}
        onCloseAnimationEnd={handleContextMenuHide}
        onMouseEnterBackdrop={isHovered ? close : undefined}
      >
        {Array.from(AUDIO_PLAYBACK_RATES.keys(), (rate) => {
          // While the stored rate is inactive, the check mark belongs to 1, even if 1.5 is
          // remembered.
          const isChosen = isPlaybackRateActive ? rate === storedValue : rate === 1;
          return (
            <MenuItem
              key={rate}
              customIcon={<i className={joinClassNames('icon', isChosen && 'icon-check')} aria-hidden />}
              ariaLabel={`${rate}X`}
              isChecked={isChosen}
              clickArg={rate}
              onClick={(_, chosen) => choose(chosen)}
            >
              {rate}X
            </MenuItem>
          );
        })}
      </Menu>
    </div>
  );
};

export default PlaybackRateMenu;
