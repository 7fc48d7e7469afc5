/*
 * Composes one list entry out of hooks and child components. getMessageLook first turns the props
 * into layout decisions, and the frame, the handlers and the markup read those instead of deciding
 * again. Title, meta and reactions are built up front as elements and then put into one of several
 * slots, chosen by the look. Pointer events on the outer element go to the outer handlers, while
 * names, avatar and replies use the inner handlers, which are withheld during a selection. The
 * open context menu, held by the outer handlers, also suppresses the hover controls.
 */
import Vexel, {
  cancelEvent,
  memo,
  REM,
  useBooleanState,
  useIntersectionCallback,
  useLayoutFlags,
  usePersistentRef,
  useTranslateFunction,
} from '../../../framework';
import { getGlobal, withGlobal } from '../../../global';
import { getMessageHtmlId, hasUnreadReactions } from '../../../global/helpers';
import Avatar from '../../common/avatar/Avatar';
import Icon from '../../ui/Icon';
import IconButton from '../../ui/IconButton';
import type { MessageEntryProps } from '../messageList/entryProps';
import { listSeenMentions } from '../messageList/seenMentions';
import { useScrollToFocusedMessage } from '../messageList/useScrollToFocusedMessage';
import CommentButton from './buttons/CommentButton';
import InlineButtons from './buttons/InlineButtons';
import { describeMessage } from './describeMessage';
import MessageAppendix from './MessageAppendix';
import MessageContent from './MessageContent';
import MessageTitle from './MessageTitle';
import LazyContextMenu from './menu/LazyContextMenu';
import { buildContentClassName, buildEntryClassName, getMessageLook } from './messageLook';
import { type MessageState, selectMessageState } from './messageState';
import MessageMeta from './meta/MessageMeta';
import QuickReactionButton from './reactions/QuickReactionButton';
import Reactions from './reactions/Reactions';
import UnreadReactionMark from './reactions/UnreadReactionMark';
import { useQuickReaction } from './reactions/useQuickReaction';
import SelectControl from './SelectControl';
import { getKnownLanguage } from './translation/messageLanguages';
import { useTranslatedText } from './translation/useTranslatedText';
import { useAppearance } from './useAppearance';
import { useContentFrame } from './useContentFrame';
import { useInnerHandlers } from './useInnerHandlers';
import { useOuterHandlers } from './useOuterHandlers';
import { useReportPinned } from './useReportPinned';
import './Message.scss';

/** Reactions may be this much wider than a narrow picture above them, in px. */
const REACTIONS_OVERHANG = 2.25 * REM;

/** An entry of the message list: a message or an album, with its bubble and everything around it. */
const Message = (props: MessageEntryProps & MessageState) => {
  const { message, album, list, sender, isJustAdded, withAvatar, isInSelectMode } = props;
  // The root element, shared by the outer handlers and the scrolling to a focused message, so both
  // work on the same node.
  const ref = usePersistentRef<HTMLDivElement>();
  // Reading is observed on the small bottom marker instead of the whole entry. Its data attributes
  // carry the message, album and mention ids, so they must stay on the element that has this ref.
  const markerRef = usePersistentRef<HTMLDivElement>();
  const { isMobile } = useLayoutFlags();
  const translate = useTranslateFunction();
  // Set by the content through onSpoilersOpen and read by describeMessage, so the spoken label is
  // built again once the spoilers are open. Nothing here closes them again.
  const [areSpoilersOpen, markSpoilersOpen] = useBooleanState();

  const look = getMessageLook(props);
  // avatarPeer can be missing, as with a forward from a hidden author. The avatar then falls back
  // to the hidden name as its text and gets no click handler.
  const { avatarPeer, isForwarded } = look;
  // Without a frame the bubble gets no inline width and the reactions no maximum. With one, the
  // reactions may overhang it: if REM is 16, a frame of 200 px allows them 200 + 36 = 236 px.
  const frame = useContentFrame(props, look, isMobile);
  const outerHandlers = useOuterHandlers(ref, props, look);
  // Present while the context menu is open. It mounts the menu, marks the entry with a class,
  // removes the action button and keeps the quick reaction invisible.
  const { menuProps } = outerHandlers;
  // The look is spread first, so message, album and threadId win over fields of the same name.
  const innerHandlers = useInnerHandlers({ ...look, message, album, threadId: list.threadId });

  // The whole object is spread into MessageContent, while the meta only needs to know whether a
  // translated text exists. An empty text counts as not translated.
  const translatedText = useTranslatedText(message, props.translationLanguage, props.translation);
  // Presence and visibility are separate: isPresent mounts the button, and isVisible, narrowed
  // further by an open menu or active reactions, only shows or hides the mounted one.
  const quickReaction = useQuickReaction(look.canReactQuickly);

  const transitionClassNames = useAppearance(props.appearanceOrder, isJustAdded);
  useIntersectionCallback(markerRef, list.observeIntersectionForReading);
  useReportPinned(message.id, message.isPinned, list.onPinnedIntersectionChange);
  useScrollToFocusedMessage({
    ...props,
    elementRef: ref,
    chatId: message.chatId,
    hasFocusedQuote: Boolean(props.focusedQuote),
  });

  // During a selection, the controls inside a message are disabled, also for the keyboard.
  const unlessSelecting = <Handler,>(handler: Handler) => (isInSelectMode ? undefined : handler);

  // Placed in exactly one of two slots: a forwarded message has it above MessageContent, outside
  // the forwarded block, and other messages have it inside as the first child. Name and bot lose
  // their click handlers during a selection.
  const title = look.hasTitle && (
    <MessageTitle
      message={message}
      peer={look.titlePeer}
      viaBot={props.viaBot}
      adminMember={props.adminMember}
      isForwarded={isForwarded}
      isGroup={list.isGroup}
      onNameClick={unlessSelecting(innerHandlers.handleSenderClick)}
      onBotClick={unlessSelecting(innerHandlers.handleViaBotClick)}
    />
  );

  // One element for four places: in the text, in the content, among the reactions or on its own.
  // onClick is passed without unlessSelecting because it selects the group, whereas translation
  // and thread clicks are dropped during a selection.
  const meta = look.metaPosition !== 'none' && (
    <MessageMeta
      message={message}
      outgoingStatus={props.outgoingStatus}
      signature={look.signature}
      repliesThreadInfo={props.threadInfo}
      noReplies={list.noReplies}
      isTranslated={Boolean(translatedText.translatedText)}
      isPinned={message.isPinned}
      onClick={outerHandlers.handleGroupSelect}
      onTranslationClick={unlessSelecting(innerHandlers.handleTranslationClick)}
      onOpenThread={unlessSelecting(innerHandlers.handleOpenThread)}
    />
  );
  // Built from reactionMessage, which in an album can differ from message. Unread reactions are
  // only looked up for outgoing messages. When the meta belongs here it is nested as a child, so
  // without reactions it would not appear in that position.
  const reactions = look.reactionsPosition && (
    <Reactions
      message={props.reactionMessage}
      list={list}
      activeReactions={props.activeReactions}
      hasUnread={message.isOutgoing && hasUnreadReactions(getGlobal(), props.reactionMessage.reactions)}
      isOutside={look.reactionsPosition === 'outside'}
      maxWidth={frame && frame.width + REACTIONS_OVERHANG}
    >
      {look.metaPosition === 'in-reactions' && meta}
    </Reactions>
  );

  // Forwarding wins if both actions are possible: icon, label and click handler all test
  // canForward first and have to agree. The caller leaves the button out during a selection, while
  // forwarding, with an open menu and inside a group.
  function renderActionButton() {
    if (!look.canForward && !look.canFocus) return undefined;

    // The list of pinned messages focuses the message itself, and other lists focus the one it was
    // forwarded from. The choice has no effect when canForward is set.
    const handleFocus =
      list.messageListType === 'pinned' ? innerHandlers.handleFocus : innerHandlers.handleFocusForwarded;
    return (
      <IconButton
        icon={look.canForward ? 'share-filled' : 'arrow-right'}
        className="message-action-button"
        color="translucent-white"
        size="tiny"
        ariaLabel={translate(look.canForward ? 'lng_context_forward_msg' : 'Focus message')}
        onClick={look.canForward ? innerHandlers.handleForward : handleFocus}
      />
    );
  }

  // The quick reaction has to hide whenever the pointer leaves, but the outer handler is not
  // always defined, hence the optional call.
  function handleMouseLeave() {
    quickReaction.hide();
    outerHandlers.handleMouseLeave?.();
  }

  // Treats a single message as an album of one, so mentions and unread marks need one code path.
  // In an album of three whose first item is reactionMessage, unread reactions on the other two
  // give two marks, while the first is covered by the Reactions element.
  const ownMessages = album?.messages ?? [message];
  const isMetaInContent = look.metaPosition === 'in-text' || look.metaPosition === 'in-content';

  // In select mode the content wrapper is inert, so a click on the bubble reaches this outer
  // element, which handles the selection. Files sent as a group share one check mark, on the last
  // of them, which shows isGroupSelected instead of isSelected.
  return (
    // biome-ignore lint/a11y: keyboard users have the check mark beside it, and the controls inside
    <div
      ref={ref}
      id={getMessageHtmlId(message.id)}
      className={buildEntryClassName(
        props,
        look,
        outerHandlers.isSwiped && 'is-swiped',
        menuProps && 'has-menu-open',
        transitionClassNames,
        isJustAdded && 'is-just-added',
      )}
      data-message-id={message.id}
      role="article"
      aria-label={describeMessage(translate, message, sender, props.outgoingStatus, areSpoilersOpen)}
      onMouseDown={outerHandlers.handleMouseDown}
      onClick={outerHandlers.handleClick}
      onContextMenu={outerHandlers.handleContextMenu}
      onMouseEnter={outerHandlers.handleDocumentGroupMouseEnter}
      onMouseMove={quickReaction.handleMouseMove}
      onMouseLeave={handleMouseLeave}
      onDoubleClick={outerHandlers.handleDoubleClick}
      onCopy={look.isProtected ? cancelEvent : undefined}
    >
      <div
        ref={markerRef}
        className="bottom-marker"
        data-message-id={message.id}
        data-last-message-id={album?.messages.at(-1)?.id}
        data-album-main-id={album?.mainMessage.id}
        data-unread-mention-ids={listSeenMentions(ownMessages)}
        data-is-pinned={message.isPinned || undefined}
        data-should-update-views={message.viewsCount !== undefined}
      />
      {/* Reactions to the other photos or files aren't shown, but count as unread until the user has seen these. */}
      {message.isOutgoing &&
        ownMessages.map(
          (item) =>
            item.id !== props.reactionMessage.id &&
            hasUnreadReactions(getGlobal(), item.reactions) && (
              <UnreadReactionMark key={item.id} messageId={item.id} observe={list.observeIntersectionForReading} />
            ),
        )}
      {isInSelectMode && !look.isInDocumentGroup && (
        <SelectControl message={message} isSelected={props.isSelected} onToggle={outerHandlers.toggleSelection} />
      )}
      {isInSelectMode && look.isInDocumentGroup && props.isLastInDocumentGroup && (
        <SelectControl
          message={message}
          isSelected={props.isGroupSelected}
          isForGroup
          onToggle={outerHandlers.handleGroupSelect}
        />
      )}
      {outerHandlers.isSwiped && <Icon name="reply" className="Message__swipe-mark" />}
      {withAvatar && (
        <Avatar
          className="Message__avatar"
          size={isMobile ? 'small-mobile' : 'small'}
          peer={avatarPeer}
          text={avatarPeer ? undefined : message.forwardInfo?.hiddenUserName}
          isDecorative={look.hasTitle && look.titlePeer === avatarPeer}
          onClick={avatarPeer && unlessSelecting(innerHandlers.handleAvatarClick)}
        />
      )}
      {/* In an album, the pictures are selected one by one, so they have to react to presses. */}
      <div className="message-content-wrapper" inert={isInSelectMode && !look.shownAlbum}>
        <div className={buildContentClassName(props, look)} style={frame && `width: ${frame.width}px`}>
          {isForwarded && title}
          <MessageContent
            {...props}
            {...translatedText}
            look={look}
            meta={isMetaInContent && meta}
            contentWidth={frame?.contentWidth}
            onReplyClick={unlessSelecting(innerHandlers.handleReplyClick)}
            onDoubleClick={outerHandlers.handleContentDoubleClick}
            onSpoilersOpen={markSpoilersOpen}
          >
            {!isForwarded && title}
          </MessageContent>
          {look.reactionsPosition === 'inside' && reactions}
          {look.metaPosition === 'standalone' && meta}
          {look.commentsInfo && <CommentButton threadInfo={look.commentsInfo} isCustomShape={look.isCustomShape} />}
          {!menuProps && !isInSelectMode && !props.isForwarding && !look.isGroupInner && renderActionButton()}
          {look.hasAppendix && <MessageAppendix isOwn={message.isOutgoing} />}
          {quickReaction.isPresent && (
            <QuickReactionButton
              ref={quickReaction.ref}
              message={props.reactionMessage}
              reaction={list.defaultReaction!}
              availableReactions={list.availableReactions}
              isVisible={quickReaction.isVisible && !menuProps && !props.activeReactions}
            />
          )}
        </div>
        {message.inlineButtons && <InlineButtons messageId={message.id} buttons={message.inlineButtons} />}
        {look.reactionsPosition === 'outside' && reactions}
      </div>
      {menuProps && (
        <LazyContextMenu
          {...menuProps}
          message={message}
          album={album}
          threadId={list.threadId}
          messageListType={list.messageListType}
          repliesThreadInfo={props.threadInfo}
          noReplies={list.noReplies}
          detectedLanguage={getKnownLanguage(message)}
        />
      )}
    </div>
  );
};

/**
 * The list supplies the MessageEntryProps half of the props, and selectMessageState derives the
 * MessageState half from the global state.
 */
export default memo(withGlobal<MessageEntryProps>(selectMessageState)(Message));
