import Vexel, {
  handleError,
  IS_DESKTOP_SHELL,
  memo,
  type Ref,
  useDeferredEffect,
  useEffectWithPrevious,
  useInstanceUniqueId,
  useMutatePhaseEffect,
  usePerElementIntersectionObserver,
  usePersistentRef,
  useStableCallback,
  useState,
  useSvgColorFilter,
  useThrottledFunction,
} from '../../../framework';
import {
  ensureLottiePlayer,
  getLottiePlayer,
  type RLottie,
  type RLottieSegment,
  type SharedCanvasCoords,
  toPlayerColor,
} from '../../../lib/stickerPlayer';
import { joinClassNames, joinStyles } from '../../../shared/classNames';
import { makeUniqueId } from '../../../shared/uniqueId';
import { isPageBusy, usePageBusyCallbacks } from '../../ui/helpers/pageBusy';

export type AnimatedStickerProps = {
  /** The element for the animation. If it's missing, the component renders its own. */
  ref?: Ref<HTMLDivElement | undefined>;
  /** Stickers with the same id share one player, so they are drawn only once and move in the same way. */
  renderId?: string;
  className?: string;
  style?: string;
  vxsUrl?: string;
  /** The animation plays while the value is truthy. Another truthy value starts it again. */
  play?: unknown;
  /** The frames to play, unless `play` is false. */
  playSegment?: RLottieSegment;
  speed?: number;
  noLoop?: boolean;
  size?: number;
  quality?: number;
  isLowPriority?: boolean;
  /** The colour in the form #rrggbb. */
  color?: string;
  /** Also plays during heavy animations and in an inactive window. */
  forceAlways?: boolean;
  /** Continues during heavy animations, but only starts after them. */
  forceOnHeavyAnimation?: boolean;
  /** The canvas on which the animation is drawn at the given position, instead of in an element of its own. */
  sharedCanvas?: HTMLCanvasElement;
  sharedCanvasCoords?: SharedCanvasCoords;
  onClick?: (event: MouseEvent) => void;
  /** Called when the first frame is visible. */
  onLoad?: () => void;
  onEnded?: () => void;
  onLoop?: () => void;
};

const START_THROTTLE_MS = 150;

/** Plays an animation. It pauses during heavy animations and while the window is inactive. */
const AnimatedSticker = ({
  ref,
  renderId,
  className,
  style,
  vxsUrl,
  play,
  playSegment,
  speed,
  noLoop,
  size,
  quality,
  isLowPriority,
  color,
  forceAlways = false,
  forceOnHeavyAnimation = false,
  sharedCanvas,
  sharedCanvasCoords,
  onClick,
  onLoad,
  onEnded,
  onLoop,
}: AnimatedStickerProps) => {
  const ownRef = usePersistentRef<HTMLDivElement>();
  const containerRef = ref ?? ownRef;
  const viewId = useInstanceUniqueId();
  const [player, setPlayer] = useState<RLottie>();
  const playerRef = usePersistentRef<RLottie>();
  const shownUrlRef = usePersistentRef<string>();
  const isUnmountedRef = usePersistentRef(false);

  const shouldPlay = Boolean(play || (playSegment && play !== false));
  // If several stickers share a player, a filter gives each its colour. It's only used then, since the browser has to
  // apply it to every frame.
  const isDrawnInColor = Boolean(sharedCanvas) || !renderId;
  const tint = isDrawnInColor && color ? toPlayerColor(color) : undefined;
  const colorFilter = useSvgColorFilter(isDrawnInColor ? undefined : color);

  const handleLoad = useStableCallback(onLoad);
  const handleEnded = useStableCallback(onEnded);
  const handleLoop = useStableCallback(onLoop);

  const start = useStableCallback(() => {
    const Player = getLottiePlayer();
    if (!Player || playerRef.current || isUnmountedRef.current || !vxsUrl) return;
    if (sharedCanvas && !(sharedCanvasCoords && sharedCanvas.offsetWidth && sharedCanvas.offsetHeight)) return;

    const target = containerRef.current ?? sharedCanvas;
    if (!target) return;

    const params = { size, noLoop, quality, isLowPriority, coords: sharedCanvasCoords };
    const id = renderId || makeUniqueId();
    const newPlayer = Player.init(vxsUrl, target, id, params, viewId, tint, handleLoad, handleEnded, handleLoop);
    if (speed) newPlayer.setSpeed(speed);
    playerRef.current = newPlayer;
    shownUrlRef.current = vxsUrl;
    setPlayer(newPlayer);
  });

  useDeferredEffect(() => {
    if (getLottiePlayer()) start();
    else ensureLottiePlayer().then(start, handleError);
  }, [start, vxsUrl, sharedCanvas, sharedCanvasCoords]);

  // A hidden canvas has no size yet, so the player starts when the canvas becomes visible.
  const startLater = useThrottledFunction(start, [start], START_THROTTLE_MS);
  usePerElementIntersectionObserver(sharedCanvas, startLater, Boolean(player));

  const startPlayback = useStableCallback((shouldRestart?: boolean) => {
    if (!playerRef.current || !shouldPlay || (!forceAlways && isPageBusy())) return;

    if (playSegment) playerRef.current.playSegment(playSegment, shouldRestart, viewId);
    else playerRef.current.play(shouldRestart, viewId);
  });

  const pause = useStableCallback(() => {
    if (playerRef.current?.isPlaying()) playerRef.current.pause(viewId);
  });

  useEffectWithPrevious(
    ([previousPlayer]) => {
      if (previousPlayer) player?.setNoLoop(noLoop);
    },
    [player, noLoop],
  );

  useEffectWithPrevious(
    ([previousPlayer]) => {
      if (previousPlayer && sharedCanvasCoords) player?.setSharedCanvasCoords(viewId, sharedCanvasCoords);
    },
    [player, sharedCanvasCoords],
  );

  useEffectWithPrevious(
    ([previousPlayer]) => {
      if (previousPlayer && isDrawnInColor) player?.setColor(tint);
    },
    [player, color],
  );

  useDeferredEffect(() => {
    if (!player) return;
    // An animation that has ended starts again from its first frame.
    if (shouldPlay) startPlayback(noLoop);
    else pause();
  }, [player, shouldPlay, play, String(playSegment), noLoop, forceAlways, forceOnHeavyAnimation]);

  useDeferredEffect(() => {
    if (!player || !vxsUrl || vxsUrl === shownUrlRef.current) return;
    shownUrlRef.current = vxsUrl;
    player.changeData(vxsUrl);
    startPlayback();
  }, [player, vxsUrl]);

  usePageBusyCallbacks(pause, startPlayback, !shouldPlay || forceAlways, forceOnHeavyAnimation);

  useMutatePhaseEffect(
    () => () => {
      isUnmountedRef.current = true;
      playerRef.current?.removeView(viewId);
    },
    [],
  );

  if (sharedCanvas) return undefined;

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: a decoration, for which a button handles the keyboard if needed
    <div
      ref={containerRef}
      className={joinClassNames('AnimatedSticker', className)}
      style={joinStyles(
        size !== undefined && `width: ${size}px; height: ${size}px`,
        Boolean(onClick) && !IS_DESKTOP_SHELL && 'cursor: pointer',
        colorFilter,
        style,
      )}
      onClick={onClick}
    />
  );
};

export default memo(AnimatedSticker);
