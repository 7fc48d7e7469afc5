/*
 * Shows a card for a link in a message, with its site name, title, description and media, and a
 * button for certain kinds of links. The layout follows from what the link's data contains:
 * whether there is any text, and whether a photo is square enough to go beside it. Above the
 * message input the card is cut down, without title, video, story or button. Photo and video share
 * one set of props, so they treat downloads, protection and presses alike.
 */
import Vexel, {
  memo,
  type ObserveFn,
  useLayoutFlags,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import type { ThemeKey } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { truncateText } from '../../../shared/formats/truncateText';
import type { AppMessage } from '../../../shared/types';
import SafeLink from '../formattedText/SafeLink';
import { renderText } from '../helpers/renderText';
import { getMediaBoxSize } from '../media/mediaBoxSize';
import Photo from '../media/Photo';
import Video from '../media/Video';
import MessageStory from '../story/MessageStory';
import EmojiPatternBackground from './EmojiPatternBackground';
import './WebPage.scss';

type OwnProps = {
  message: AppMessage;
  observeIntersection?: ObserveFn;
  noAvatars?: boolean;
  canAutoLoad?: boolean;
  canAutoPlay?: boolean;
  /** The preview is above the message input, which leaves room for two lines. */
  inPreview?: boolean;
  asForwarded?: boolean;
  isDownloading?: boolean;
  isProtected?: boolean;
  /** The story of the link no longer exists. */
  isStoryGone?: boolean;
  theme?: ThemeKey;
  /** The custom emoji for the sender's background pattern. */
  backgroundEmojiId?: string;
  onMediaClick?: () => void;
  onCancelMediaTransfer?: (message: AppMessage) => void;
};

/**
 * Applies to the description; the title is shown in full.
 */
const MAX_TEXT_LENGTH = 170;

/** The texts of the buttons for links that open inside this messenger. */
const LINK_TEXT_KEYS: Record<string, string> = {
  parlevox_channel_request: 'lng_view_button_request_join',
  parlevox_megagroup_request: 'lng_view_button_request_join',
  parlevox_chat_request: 'lng_view_button_request_join',
  parlevox_message: 'lng_view_button_message',
  parlevox_bot: 'lng_view_button_bot',
  parlevox_voicechat: 'lng_view_button_voice_chat',
  parlevox_livestream: 'lng_view_button_voice_chat_channel',
  parlevox_megagroup: 'lng_view_button_group',
  parlevox_chat: 'lng_view_button_group',
  parlevox_channel: 'lng_view_button_channel',
  parlevox_user: 'lng_view_button_user',
  parlevox_botapp: 'lng_view_button_bot_app',
  parlevox_chatlist: 'ViewChatList',
  parlevox_story: 'lng_view_button_story',
  parlevox_channel_boost: 'lng_view_button_boost',
};

/** The preview of the first link in a message. */
const WebPage = ({
  message,
  observeIntersection,
  noAvatars,
  canAutoLoad,
  canAutoPlay,
  inPreview,
  asForwarded,
  isDownloading,
  isProtected,
  isStoryGone,
  theme,
  backgroundEmojiId,
  onMediaClick,
  onCancelMediaTransfer,
}: OwnProps) => {
  // The hooks have to run before the early return below, so that their order stays the same if the
  // message loses its link.
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  // Keeps one function for the media even if the parent passes a new `onMediaClick` each time.
  const handleMediaClick = useStableCallback(() => onMediaClick?.());

  const { webPage } = message.content;
  if (!webPage) return undefined;

  const { siteName, url, displayUrl, title, description, photo, video, type, story } = webPage;
  // A type that isn't in the table gives undefined, and then there is no button. A story that is
  // gone gets none either, as there would be nothing to open.
  const linkTextKey = inPreview || isStoryGone || !type ? undefined : LINK_TEXT_KEYS[type];
  // One of the three is enough. With none of them, the card consists of its media and possibly the
  // button, and the link's address isn't shown as text.
  const isArticle = Boolean(description || title || siteName);
  const { width, height } = getMediaBoxSize(message, false, false, isMobile);
  // The photo goes beside the text only if its box is square: 300 by 300 counts, 300 by 200
  // doesn't. Without text there is nothing to put it beside, so a square photo is then shown at
  // the usual size.
  const isSquarePhoto = isArticle && Boolean(photo) && !video && width === height;
  // A small square photo doesn't react to presses, and neither does media without a handler.
  const isInteractive = Boolean(photo || video) && Boolean(onMediaClick) && !isSquarePhoto;

  // `onClick` is left undefined rather than set to an empty function, so the media can tell that
  // it isn't interactive.
  const mediaProps = {
    message,
    observeIntersectionForLoading: observeIntersection,
    noAvatars,
    canAutoLoad,
    asForwarded,
    isDownloading,
    isProtected,
    onClick: isInteractive ? handleMediaClick : undefined,
    onCancelUpload: onCancelMediaTransfer,
  };

  // `Array.from` splits the name by code points, so an initial outside the basic plane, such as an
  // emoji, isn't cut in half. If a link has both a photo and a video, the photo is left out, even
  // above the input where the video isn't shown. Line breaks are kept in the description but not
  // asked for in the title.
  return (
    <div
      className={joinClassNames(
        'WebPage',
        inPreview && 'in-preview',
        isSquarePhoto && 'with-square-photo',
        !photo && !video && !story && !inPreview && 'without-media',
        video && 'with-video',
        !isArticle && 'no-article',
        linkTextKey && 'with-quick-button',
      )}
      data-initial={Array.from(siteName || displayUrl)[0]}
      dir={translate.isRtl ? 'rtl' : 'auto'}
    >
      {backgroundEmojiId && (
        <EmojiPatternBackground emojiDocumentId={backgroundEmojiId} className="WebPage--background-icons" />
      )}
      <div className={joinClassNames('WebPage--content', type === 'parlevox_story' && 'is-story')}>
        {story && !inPreview && (
          <MessageStory peerId={story.peerId} storyId={story.id} isPreview isProtected={isProtected} />
        )}
        {photo && !video && (
          <Photo
            {...mediaProps}
            size={isSquarePhoto ? 'pictogram' : 'inline'}
            nonInteractive={isSquarePhoto}
            theme={theme}
          />
        )}
        {isArticle && (
          <div className="WebPage-text">
            <SafeLink className="site-name" url={url} text={siteName || displayUrl} />
            {!inPreview && title && (
              <p className="site-title" dir="auto">
                {renderText(title)}
              </p>
            )}
            {description && (
              <p className="site-description" dir="auto">
                {renderText(truncateText(description, MAX_TEXT_LENGTH), ['emoji', 'br'])}
              </p>
            )}
          </div>
        )}
        {video && !inPreview && <Video {...mediaProps} canAutoPlay={canAutoPlay} />}
      </div>
      {linkTextKey && <SafeLink className="WebPage--quick-button" url={url} text={translate(linkTextKey)} />}
    </div>
  );
};

export default memo(WebPage);
