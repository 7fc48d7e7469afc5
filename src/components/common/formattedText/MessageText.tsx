import { translate } from '../../../app/localization';
import Vexel, { memo, type ObserveFn, useInstanceUniqueId, useMemo, usePersistentRef } from '../../../framework';
import { getMessageText, getMessageTextWithCodeSpoiler, stripCustomEmoji } from '../../../global/helpers';
import { ApiMessageEntityTypes } from '../../../shared/constants';
import { truncateText } from '../../../shared/formats/truncateText';
import type { AppFormattedText, AppMessage, AppMessageEntity } from '../../../shared/types';
import { renderTextWithEntities } from './renderTextWithEntities';

type OwnProps = {
  messageOrStory: Pick<AppMessage, 'content'> & { chatId?: string; peerId?: string };
  translatedText?: AppFormattedText;
  /** Omits custom emoji, which would slow down an animation. */
  isForAnimation?: boolean;
  /** In px. */
  emojiSize?: number;
  /** The searched words, which are marked in the text. */
  highlight?: string;
  focusedQuote?: string;
  /** The text is a summary in a single line. */
  isSimple?: boolean;
  truncateLength?: number;
  /** The text can't be copied. */
  isProtected?: boolean;
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
  withTranslucentThumbs?: boolean;
  inChatList?: boolean;
  forcePlayback?: boolean;
  onSpoilersOpen?: () => void;
};

const MIN_EMOJI_FOR_SHARED_CANVAS = 3;

/** The text of a message or story. */
const MessageText = ({
  messageOrStory,
  translatedText,
  isForAnimation,
  truncateLength,
  inChatList,
  ...options
}: OwnProps) => {
  const sharedCanvasRef = usePersistentRef<HTMLCanvasElement>();
  const sharedCanvasHqRef = usePersistentRef<HTMLCanvasElement>();
  const containerId = useInstanceUniqueId();

  const fullText = translatedText ?? getMessageTextWithCodeSpoiler(messageOrStory, inChatList);
  const formattedText = useMemo(
    () => (fullText && isForAnimation ? stripCustomEmoji(fullText) : fullText),
    [fullText, isForAnimation],
  );
  const { text, entities } = formattedText ?? {};
  const cacheBuster = useChangeCount(text, entities);
  const withSharedCanvas = useMemo(() => canShareCanvas(entities), [entities]);

  if (!text) {
    const note = getMessageText(messageOrStory);
    return note && truncateText(translate(note), truncateLength);
  }

  return (
    <>
      {withSharedCanvas && <canvas ref={sharedCanvasRef} className="shared-canvas" />}
      {withSharedCanvas && <canvas ref={sharedCanvasHqRef} className="shared-canvas" />}
      {renderTextWithEntities({
        ...truncateFormattedText({ text, entities }, truncateLength),
        chatId: messageOrStory.chatId ?? messageOrStory.peerId,
        containerId,
        cacheBuster: String(cacheBuster),
        sharedCanvasRef: withSharedCanvas ? sharedCanvasRef : undefined,
        sharedCanvasHqRef: withSharedCanvas ? sharedCanvasHqRef : undefined,
        ...options,
      })}
    </>
  );
};

/**
 * Returns a number that grows with each change of the text. The emoji on the shared canvas then have to be drawn again
 * at their new positions.
 */
function useChangeCount(text?: string, entities?: readonly AppMessageEntity[]) {
  const ref = usePersistentRef({ count: 0, text, entities });
  if (ref.current.text !== text || ref.current.entities !== entities) {
    ref.current = { count: ref.current.count + 1, text, entities };
  }
  return ref.current.count;
}

/** Shortens a text. Entities of the removed part must not apply to the dots that replace it. */
function truncateFormattedText({ text, entities }: AppFormattedText, maxLength?: number): AppFormattedText {
  const shortText = truncateText(text, maxLength);
  if (shortText === text) return { text, entities };

  const end = shortText.length - '...'.length;
  return { text: shortText, entities: entities?.filter(({ offset }) => offset < end) };
}

/** Whether the custom emoji can be drawn on one canvas. With spoilers they can't, since the canvas is above them. */
function canShareCanvas(entities: readonly AppMessageEntity[] = []) {
  if (entities.some(({ type }) => type === ApiMessageEntityTypes.Spoiler)) return false;
  const customEmojis = entities.filter(({ type }) => type === ApiMessageEntityTypes.CustomEmoji);
  return customEmojis.length >= MIN_EMOJI_FOR_SHARED_CANVAS;
}

export default memo(MessageText);
