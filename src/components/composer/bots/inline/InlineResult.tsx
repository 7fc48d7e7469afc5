/*
 * Draws one result of an inline bot in the form that suits its type: a GIF button, a sticker
 * button, a gallery tile or a list row. The GIF and sticker cases come first and look the same in
 * both layouts; the remaining types need to be in `ROW_TYPES`, or nothing is drawn. Whatever the
 * form, a click hands the whole result to `onSelect`, not just its media.
 */
import Vexel, { memo, type ObserveFn, useMediaHashUrl, useStableCallback } from '../../../../framework';
import { getWebDocumentHash } from '../../../../global/helpers';
import { joinClassNames } from '../../../../shared/classNames';
import type { AppInlineBotResult, AppVideo } from '../../../../shared/types';
import { renderText } from '../../../common/helpers/renderText';
import GifButton from '../../../common/symbols/gifs/GifButton';
import StickerButton from '../../../common/symbols/sets/StickerButton';
import ListItem from '../../../ui/lists/ListItem';

export type InlineResultProps = {
  result: AppInlineBotResult;
  isGallery: boolean;
  isSavedMessages: boolean;
  canSendGifs: boolean;
  focus: boolean;
  observe: ObserveFn;
  onSelect: (result: AppInlineBotResult, isSilent?: boolean, shouldSchedule?: boolean) => void;
};

/** The size in px. */
const STICKER_SIZE = 100;
/**
 * Neither "gif" nor "sticker" is listed, so a result of these types that lacks its media renders
 * nothing instead of an empty row.
 */
const ROW_TYPES = new Set(['photo', 'video', 'file', 'game', 'article', 'audio', 'voice']);

/** A single result of an inline bot. */
const InlineResult = ({ result, focus, observe, onSelect, ...context }: InlineResultProps) => {
  const { isGallery, isSavedMessages, canSendGifs } = context;
  const { type, title, description, url, sticker, gif, photo, thumbnail, webThumbnail } = result;
  // A photo takes precedence over the web thumbnail. A photo with the id 5 is requested as
  // "photo5?size=m".
  const pictureUrl = useMediaHashUrl(photo ? `photo${photo.id}?size=m` : getWebDocumentHash(webThumbnail));
  // Until the media has a URL, the embedded preview stands in: first that of the photo, then that
  // of the result itself.
  const picture = pictureUrl ?? photo?.thumbnail?.dataUri ?? thumbnail?.dataUri;

  const choose = useStableCallback(() => onSelect(result));
  // The button passes its GIF first, which is dropped because the result is sent instead. The two
  // flags for silent and scheduled sending are kept.
  const chooseGif = useStableCallback((_gif: AppVideo, isSilent?: boolean, shouldSchedule?: boolean) =>
    onSelect(result, isSilent, shouldSchedule),
  );

  if (type === 'gif' && gif) {
    return (
      <GifButton
        className="chat-item-clickable"
        gif={gif}
        tabIndex={-1}
        isSavedMessages={isSavedMessages}
        observe={observe}
        onClick={canSendGifs ? chooseGif : undefined}
      />
    );
  }
  if (type === 'sticker' && sticker) {
    return (
      <StickerButton
        className="chat-item-clickable"
        sticker={sticker}
        size={STICKER_SIZE}
        title={sticker.emoji}
        tabIndex={-1}
        observe={observe}
        onClick={choose}
      />
    );
  }
  if (!ROW_TYPES.has(type)) return undefined;

  // An empty title also falls back to the URL, which `??` would not do.
  const name = title || url;
  if (isGallery) {
    return (
      <button type="button" className="inline-tile chat-item-clickable" tabIndex={-1} title={name} onClick={choose}>
        {picture ? <img src={picture} alt={name ?? ''} draggable={false} /> : renderText(name ?? '')}
      </button>
    );
  }
  return (
    <ListItem
      className="inline-result chat-item-clickable scroll-item"
      multiline
      focus={focus}
      onClick={choose}
      leftElement={
        <span className={joinClassNames('inline-thumb', picture && 'with-picture')}>
          {picture ? <img src={picture} alt="" draggable={false} /> : renderText(getFirstSign(name))}
        </span>
      }
    >
      {name && <span className="title">{renderText(name)}</span>}
      {description && <span className="subtitle">{renderText(description)}</span>}
    </ListItem>
  );
};

function getFirstSign(text = '') {
  // `Array.from` splits by code points, so "🙂 cat" gives the whole emoji, where `text[0]` would
  // give half of it. Missing or empty text gives an empty string.
  return Array.from(text)[0] ?? '';
}

export default memo(InlineResult);
