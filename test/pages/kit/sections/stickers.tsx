/*
 * Shows stickers as moving and still pictures, in different sizes and colours, and as one that
 * never arrives. Their data is put in memory when the module loads, before an example can render
 * and ask for it. `Sticker` gives each view the sized container it needs, and the last example
 * shows the app's own animations by name.
 */
import { LOCAL_VXS_ANIMATIONS } from '../../../../src/assets/localAnimations';
import AnimatedIcon from '../../../../src/components/common/stickers/AnimatedIcon';
import StickerIcon from '../../../../src/components/common/stickers/StickerIcon';
import StickerView from '../../../../src/components/common/stickers/StickerView';
import Vexel, { usePersistentRef } from '../../../../src/framework';
import { makeSticker } from '../../../makers';
import { keepInMemory } from '../people';
import type { KitSection } from '../section';

/**
 * Escaping matters because of the `#` in colours: unescaped, it would begin the URL's fragment and
 * cut the picture off there.
 */
const toDataUri = (svg: string) => `data:image/svg+xml,${encodeURIComponent(svg)}`;
/**
 * The thumbnail of all four stickers, and all that the missing one has to show.
 */
const OUTLINE =
  'data:image/svg+xml;utf8,<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 512 512"><path d="M96 224h320v224H96zM160 224v-64a96 96 0 01192 0v64z" opacity=".1"/></svg>';
const PICTURE = toDataUri(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><path d="M4.5 0L9 9H0z" fill="#3da1fd"/></svg>',
);

const look = { emoji: '🔒', isLottie: true, thumbnail: { dataUri: OUTLINE, width: 512, height: 512 } };
/**
 * They differ in id and, for `picture`, in `isLottie`. The id decides which data belongs to a
 * sticker.
 */
const stickers = {
  lock: makeSticker({ ...look, id: 'lock' }),
  party: makeSticker({ ...look, id: 'party' }),
  picture: makeSticker({ ...look, id: 'picture', isLottie: false }),
  missing: makeSticker({ ...look, id: 'missing' }),
};
// The key is 'sticker' followed by the id, so a new sticker needs an entry here. `missing` has
// none, and the examples give it `noLoad`.
keepInMemory('stickerlock', LOCAL_VXS_ANIMATIONS.Lock);
keepInMemory('stickerparty', LOCAL_VXS_ANIMATIONS.PartyPopper);
keepInMemory('stickerpicture', PICTURE);
// The still picture is kept under a second key too, with a size in it.
keepInMemory('stickerpicture?size=m', PICTURE);

/**
 * The box and the view get the same `size`. Other props come after `shouldLoop`, so an example can
 * override it.
 */
const Sticker = ({ size, ...props }: Omit<Parameters<typeof StickerView>[0], 'containerRef'> & { size: number }) => {
  const ref = usePersistentRef<HTMLDivElement>();
  return (
    <div ref={ref} style={`position: relative; width: ${size}px; height: ${size}px`}>
      <StickerView containerRef={ref} size={size} shouldLoop {...props} />
    </div>
  );
};

export default {
  title: 'Stickers',
  examples: {
    'Moving, still, on their way': () => (
      <div className="row">
        {Object.values(stickers).map((sticker) => (
          <Sticker sticker={sticker} size={128} noLoad={sticker === stickers.missing} />
        ))}
      </div>
    ),
    'As small as emoji, and in a colour': () => (
      <div className="row">
        {Object.values(stickers).map((sticker) => (
          <Sticker sticker={sticker} size={32} isSmall withSharedAnimation noLoad={sticker === stickers.missing} />
        ))}
        {Object.values(stickers).map((sticker) => (
          <Sticker sticker={sticker} size={32} isSmall customColor="#e46ace" noLoad={sticker === stickers.missing} />
        ))}
      </div>
    ),
    'As icons': () => (
      <div className="row">
        <StickerIcon sticker={stickers.lock} size={96} />
        <StickerIcon sticker={stickers.missing} size={96} noLoad />
      </div>
    ),
    // Some of these belong to calls, which are dark in both themes.
    'The own animations': () => (
      <div className="row component-theme-dark" style="padding: 1rem; background: #33475c">
        {Object.entries(LOCAL_VXS_ANIMATIONS).map(([name, url]) => (
          <figure style="margin: 0; text-align: center">
            <AnimatedIcon vxsUrl={url} size={80} />
            <figcaption>{name}</figcaption>
          </figure>
        ))}
      </div>
    ),
  },
} satisfies KitSection;
