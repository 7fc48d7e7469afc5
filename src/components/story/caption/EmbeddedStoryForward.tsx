/*
 * Draws a pressable quote of the story that another story was made from. The ids in forwardInfo
 * drive it: withGlobal looks up the peer and the story in the global state, useLoadMissingStory
 * gets the ids along with whatever was found, and the box renders with what there is so far. Text
 * and background pattern are left out while their data is missing. Without a fromPeerId the box
 * has no button role and no handlers, and it can only show the plain name.
 */
import { useLoadMissingStory } from '../../../app/hooks/useLoadMissingStory';
import Vexel, {
  memo,
  stopPropagation,
  useImmediatePress,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getSenderTitle } from '../../../global/helpers';
import { selectPeer, selectPeerStory } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { isUserId } from '../../../shared/peerIds';
import type { AppPeer, AppStory, AppStoryForwardInfo } from '../../../shared/types';
import { getPeerColorClass } from '../../common/avatar/peerColorClass';
import EmojiPatternBackground from '../../common/embedded/EmojiPatternBackground';
import { renderTextWithEntities } from '../../common/formattedText/renderTextWithEntities';
import { renderText } from '../../common/helpers/renderText';
import { makePressKeyHandler } from '../../ui/helpers/pressKey';
import Icon from '../../ui/Icon';
import '../../common/embedded/EmbeddedMessage.scss';

type OwnProps = { forwardInfo: AppStoryForwardInfo };
type StateProps = { sender?: AppPeer; story?: AppStory };

const EMOJI_SIZE = 17;

/** The original author and text of a story that was posted again. */
const EmbeddedStoryForward = ({ forwardInfo, sender, story }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { fromPeerId, storyId, fromName } = forwardInfo;

  useLoadMissingStory(fromPeerId, storyId, story);

  // Attached only when fromPeerId is set, which is what makes the fromPeerId! below hold.
  const open = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    // Otherwise the click would also expand or collapse the caption.
    event.stopPropagation();
    // The viewer needs the content of the story. If that is absent, the press leads to the
    // author's chat instead.
    if (story?.content) getActions().openStoryViewer({ peerId: fromPeerId!, storyId, isSingleStory: true });
    else getActions().openChat({ id: fromPeerId });
  });
  // Without a peer there is nothing to open, so no handler goes in. If handleClick comes back
  // undefined, the box uses stopPropagation in its place, and the click still does not reach the
  // caption around it.
  const { handleClick, handleMouseDown } = useImmediatePress(fromPeerId ? open : undefined);

  // fromName is used when the forward carries no peer id or the peer is not in the global state.
  const title = sender ? getSenderTitle(translate, sender) : fromName;
  const text = story?.content?.text;
  const patternEmojiId = sender?.color?.backgroundEmojiId;

  return (
    <div
      className={joinClassNames('EmbeddedMessage', getPeerColorClass(sender, false, true))}
      dir={translate.isRtl ? 'rtl' : 'ltr'}
      {...(fromPeerId && {
        role: 'button',
        tabIndex: 0,
        onClick: handleClick ?? stopPropagation,
        onMouseDown: handleMouseDown,
        onKeyDown: makePressKeyHandler(open),
      })}
    >
      {patternEmojiId && (
        <EmojiPatternBackground emojiDocumentId={patternEmojiId} className="EmbeddedMessage--background-icons" />
      )}
      <div className="message-text">
        <div className="message-title" dir="auto">
          {sender && (
            <Icon name={isUserId(sender.id) ? 'user-filled' : 'channel-filled'} className="embedded-chat-icon" />
          )}
          {title && renderText(title)}
        </div>
        {text && (
          <p className="embedded-text-wrapper" dir="auto">
            {renderTextWithEntities({ ...text, noLineBreaks: true, emojiSize: EMOJI_SIZE })}
          </p>
        )}
      </div>
    </div>
  );
};

/**
 * A story is looked up by peer and story id together, so a forward with a name alone leaves both
 * props undefined.
 */
export default memo(
  withGlobal<OwnProps>(
    (global, { forwardInfo: { fromPeerId, storyId } }): StateProps => ({
      sender: fromPeerId ? selectPeer(global, fromPeerId) : undefined,
      story: fromPeerId && storyId ? selectPeerStory(global, fromPeerId, storyId) : undefined,
    }),
  )(EmbeddedStoryForward),
);
