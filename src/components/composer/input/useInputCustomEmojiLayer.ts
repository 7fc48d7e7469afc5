/*
 * Keeps a map of players in step with the emoji images in the input. A single update function
 * measures the images, then creates, moves or destroys players to match. It runs again when the
 * text, colour, size or pixel ratio changes, and when missing data has been loaded. Playing and
 * pausing are handled by separate effects that go through the existing players. The map lives in a
 * ref, so none of this needs a render.
 */
import { fetchMedia, getMediaFromMemory } from '../../../app/media';
import {
  handleError,
  queueMeasureTask,
  REM,
  type Ref,
  type Signal,
  useComputedColor,
  useDeferredEffect,
  useEffectWithPrevious,
  useMutatePhaseEffect,
  usePersistentRef,
  usePixelRatio,
  useSharedResizeObserver,
  useStableCallback,
  useSvgColorFilter,
  useThrottledFunction,
  useWindowFocusCallbacks,
} from '../../../framework';
import { getGlobal } from '../../../global';
import { selectIsDefaultEmojiStatusPack } from '../../../global/selectors';
import { ensureLottiePlayer, getLottiePlayer, toPlayerColor } from '../../../lib/stickerPlayer';
import { ApiMediaFormat } from '../../../shared/constants';
import { roundTo } from '../../../shared/numbers';
import type { AppSticker } from '../../../shared/types';
import { makeUniqueId } from '../../../shared/uniqueId';
import { addCustomEmojiReadyCallback } from '../../common/customEmoji/customEmojiRegistry';
import { FloatingEmojiVideo } from './FloatingEmojiVideo';

type Options = {
  inputRef: Ref<HTMLDivElement | undefined>;
  canvasRef: Ref<HTMLCanvasElement | undefined>;
  canvasHqRef: Ref<HTMLCanvasElement | undefined>;
  videoContainerRef: Ref<HTMLDivElement | undefined>;
  getHtml: Signal<string>;
  /** Tells the emoji of this input apart from those of others. */
  prefix: string;
  canPlay: boolean;
  isReady: boolean;
  isActive: boolean;
};

/**
 * Fractions of the canvas size, not pixels.
 */
type Place = { x: number; y: number };
/**
 * Hides the difference between videos and Lottie animations from the code that updates the
 * players.
 */
type Player = { play: () => void; pause: () => void; move: (place: Place) => void; destroy: () => void };

const CUSTOM_EMOJI_INPUT_SIZE = 1.25 * REM;
const RESIZE_INTERVAL_MS = 300;
const ANIMATED_EMOJI_SELECTOR = '.custom-emoji[data-unique-id]';

/** Draws the animated custom emoji of the message input. The text contains blank images that keep their places. */
export function useInputCustomEmojiLayer(options: Options) {
  const { inputRef, canvasRef, canvasHqRef, videoContainerRef, getHtml, prefix, canPlay, isReady, isActive } = options;
  const playersRef = usePersistentRef(new Map<string, Player>());
  const textColor = useComputedColor(inputRef);
  const colorFilter = useSvgColorFilter(textColor, true);
  const pixelRatio = usePixelRatio();

  const destroyPlayers = useStableCallback(() => {
    for (const player of playersRef.current.values()) player.destroy();
    playersRef.current.clear();
  });

  // Safe to repeat at any time: players that are still needed are only moved. If the input is
  // inactive or has no animated emoji, the players are destroyed.
  const updatePlayers = useStableCallback(() => {
    const input = inputRef.current;
    const canvas = canvasRef.current;
    const images =
      input && canvas && isReady && isActive ? input.querySelectorAll<HTMLImageElement>(ANIMATED_EMOJI_SELECTOR) : [];
    if (!images.length) {
      destroyPlayers();
      return;
    }

    const canvasBox = canvas!.getBoundingClientRect();
    const players = playersRef.current;
    // Starts with the keys of the existing players. Those that still have an image are taken out
    // below, and the rest are destroyed at the end.
    const goneKeys = new Set(players.keys());
    for (const image of images) {
      // The colour is part of the key because a player gets it on creation. After a colour change,
      // no old key matches, so new players are created and the old ones are removed.
      const key = [prefix, image.dataset.uniqueId, textColor].join('_');
      const box = image.getBoundingClientRect();
      // With a canvas 400 px wide that starts at 100, an image at 150 gets x = 50 / 400 = 0.125.
      const place = {
        x: roundTo((box.left - canvasBox.left) / canvasBox.width, 4),
        y: roundTo((box.top - canvasBox.top) / canvasBox.height, 4),
      };

      const player = players.get(key);
      goneKeys.delete(key);
      if (player) {
        player.move(place);
        continue;
      }

      const newPlayer = createPlayer(image.dataset.documentId!, place);
      // The data is still loading. Without an entry in the map, the next update tries again.
      if (!newPlayer) continue;
      players.set(key, newPlayer);
      // If playing isn't allowed now, the effect for canPlay starts the player later.
      if (canPlay) newPlayer.play();
    }

    for (const key of goneKeys) {
      players.get(key)!.destroy();
      players.delete(key);
    }
  });

  /** Returns undefined if some data isn't loaded yet. When it is, the function is called again. */
  function createPlayer(documentId: string, place: Place): Player | undefined {
    const global = getGlobal();
    const customEmoji = global.customEmojis.byId[documentId] as AppSticker | undefined;
    // The callback registered with addCustomEmojiReadyCallback below leads to the next attempt.
    if (!customEmoji) return undefined;

    const mediaHash = `sticker${documentId}`;
    const url = getMediaFromMemory(mediaHash);
    if (!url) {
      void fetchMedia(mediaHash, ApiMediaFormat.BlobUrl).then((loadedUrl) => {
        // Queues a whole update instead of creating this player directly, since the image may have
        // moved or gone while the file was loading.
        if (loadedUrl) queueMeasureTask(updatePlayers);
      });
      return undefined;
    }

    const { isLottie, isVideo, shouldUseTextColor, stickerSetInfo } = customEmoji;
    if (isVideo) {
      // Videos are recoloured by a filter, while Lottie animations get the colour as an argument
      // when they are created.
      const filter = shouldUseTextColor ? colorFilter : undefined;
      const video = new FloatingEmojiVideo(videoContainerRef.current!, url, CUSTOM_EMOJI_INPUT_SIZE, place, filter);
      return {
        play: () => video.play(),
        pause: () => video.pause(),
        move: (newPlace) => video.updatePosition(newPlace),
        destroy: () => video.destroy(),
      };
    }
    if (!isLottie) throw new Error('Unsupported custom emoji type');

    const LottiePlayer = getLottiePlayer();
    if (!LottiePlayer) {
      ensureLottiePlayer().then(() => queueMeasureTask(updatePlayers), handleError);
      return undefined;
    }

    // Selects the canvas and the priority. The place was measured against canvasRef, so both
    // canvases have to cover the same area.
    const isHq = selectIsDefaultEmojiStatusPack(global, stickerSetInfo);
    // Equal emoji in one input share the joined ID passed below. The view ID tells them apart, so
    // that one can be moved or removed without the others.
    const viewId = makeUniqueId();
    const player = LottiePlayer.init(
      url,
      (isHq ? canvasHqRef : canvasRef).current!,
      [prefix, documentId, textColor, pixelRatio].join('_'),
      { size: CUSTOM_EMOJI_INPUT_SIZE, coords: place, isLowPriority: !isHq },
      viewId,
      shouldUseTextColor && textColor ? toPlayerColor(textColor) : undefined,
    );
    return {
      play: () => player.play(false, viewId),
      pause: () => player.pause(viewId),
      move: (newPlace) => player.setSharedCanvasCoords(viewId, newPlace),
      destroy: () => player.removeView(viewId),
    };
  }

  useDeferredEffect(() => queueMeasureTask(updatePlayers), [getHtml, isReady, isActive, textColor]);
  useDeferredEffect(() => addCustomEmojiReadyCallback(() => queueMeasureTask(updatePlayers)), []);
  // Returns the function as the cleanup, so the players are destroyed when the component goes
  // away.
  useDeferredEffect(() => destroyPlayers, []);

  // A new canvas size changes the fractions, and the text may wrap differently. The interval
  // limits how often the images are measured during a resize.
  useSharedResizeObserver(canvasRef, useThrottledFunction(updatePlayers, [], RESIZE_INTERVAL_MS));

  useEffectWithPrevious(
    ([previousRatio]) => {
      if (previousRatio === undefined) return;
      // The pixel ratio isn't part of the keys in the map, so an update alone would keep the old
      // players and just move them.
      destroyPlayers();
      queueMeasureTask(updatePlayers);
    },
    [pixelRatio],
  );

  useEffectWithPrevious(
    ([couldPlay]) => {
      // On the first run there is no change to apply. New players are started where they are
      // created.
      if (couldPlay === undefined) return;
      for (const player of playersRef.current.values()) {
        if (canPlay) player.play();
        else player.pause();
      }
    },
    [canPlay],
  );

  useWindowFocusCallbacks(
    () => {
      for (const player of playersRef.current.values()) player.pause();
    },
    () => {
      // Players that were paused for another reason stay paused when the window gets the focus
      // back.
      if (canPlay) for (const player of playersRef.current.values()) player.play();
    },
  );

  useMutatePhaseEffect(() => {
    // The value none is a valid CSS filter, so styles can use the variable even if there is no
    // colour filter.
    inputRef.current?.style.setProperty('--input-custom-emoji-filter', colorFilter ?? 'none');
  }, [colorFilter]);
}
