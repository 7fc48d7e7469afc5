import Vexel, {
  cancelEvent,
  memo,
  useIntersectionCallback,
  useLayoutFlags,
  usePersistentRef,
  useTranslateFunction,
} from '../../../framework';
import { withGlobal } from '../../../global';
import { getMessageHtmlId } from '../../../global/helpers';
import Avatar from '../../common/avatar/Avatar';
import Icon from '../../common/Icon';
import Button from '../../ui/Button';
import { preventMessageInputBlur } from '../../ui/helpers/preventMessageInputBlur';
import type { MessageEntryProps } from '../messageList/entryProps';
import { useScrollToFocusedMessage } from '../messageList/useScrollToFocusedMessage';
import MessageAppendix from './MessageAppendix';
import MessageContent from './MessageContent';
import MessageTitle from './MessageTitle';
import { buildContentClassName, buildEntryClassName, getMessageLook } from './messageLook';
import { type MessageState, selectMessageState } from './messageState';
import MessageMeta from './meta/MessageMeta';
import { useAppearance } from './useAppearance';
import { useContentFrame } from './useContentFrame';
import { useInnerHandlers } from './useInnerHandlers';
import { useOuterHandlers } from './useOuterHandlers';
import { useReportPinned } from './useReportPinned';
import './Message.scss';

/** One entry of the message list: a message, or an album, as a bubble with all that belongs to it. */
const Message = (props: MessageEntryProps & MessageState) => {
  const { message, album, isJustAdded, withAvatar, isProtected } = props;
  const ref = usePersistentRef<HTMLDivElement>();
  const markerRef = usePersistentRef<HTMLDivElement>();
  const { isMobile } = useLayoutFlags();
  const translate = useTranslateFunction();

  const look = getMessageLook(props);
  const { avatarPeer, isForwarded } = look;
  const frame = useContentFrame(props, look, isMobile);
  const outerHandlers = useOuterHandlers(ref, props, look.isGroupInner);
  const innerHandlers = useInnerHandlers({ ...look, message, threadId: props.threadId });

  const transitionClassNames = useAppearance(props.appearanceOrder, isJustAdded);
  useIntersectionCallback(markerRef, props.observeIntersectionForBottom);
  useReportPinned(message.id, message.isPinned, props.onPinnedIntersectionChange);
  useScrollToFocusedMessage({
    ...props,
    elementRef: ref,
    chatId: message.chatId,
    hasFocusedQuote: Boolean(props.focusedQuote),
  });

  const title = look.hasTitle && (
    <MessageTitle
      message={message}
      peer={look.titlePeer}
      viaBot={props.viaBot}
      adminMember={props.adminMember}
      isForwarded={isForwarded}
      isGroup={props.isGroup}
      onNameClick={innerHandlers.handleSenderClick}
      onBotClick={innerHandlers.handleViaBotClick}
    />
  );

  const meta = look.metaPosition !== 'none' && (
    <MessageMeta
      message={message}
      outgoingStatus={props.outgoingStatus}
      signature={look.signature}
      repliesThreadInfo={props.threadInfo}
      noReplies={props.noReplies}
      isPinned={message.isPinned}
      onOpenThread={innerHandlers.handleOpenThread}
    />
  );
  const isMetaInText = look.metaPosition === 'in-text';

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the same can be reached through the menu and by keyboard
    <div
      ref={ref}
      id={getMessageHtmlId(message.id)}
      className={buildEntryClassName(
        props,
        look,
        outerHandlers.isSwiped && 'is-swiped',
        transitionClassNames,
        isJustAdded && 'is-just-added',
      )}
      data-message-id={message.id}
      onMouseDown={preventMessageInputBlur}
      onMouseEnter={outerHandlers.handleDocumentGroupMouseEnter}
      onMouseLeave={outerHandlers.handleMouseLeave}
      onDoubleClick={outerHandlers.handleDoubleClick}
      onCopy={isProtected ? cancelEvent : undefined}
    >
      <div
        ref={markerRef}
        className="bottom-marker"
        data-message-id={message.id}
        data-last-message-id={album?.messages.at(-1)?.id}
        data-album-main-id={album?.mainMessage.id}
        data-has-unread-mention={message.hasUnreadMention || undefined}
        data-is-pinned={message.isPinned || undefined}
        data-should-update-views={message.viewsCount !== undefined}
      />
      {outerHandlers.isSwiped && <Icon name="reply" className="Message__swipe-mark" />}
      {withAvatar && (
        <Avatar
          className="Message__avatar"
          size={isMobile ? 'small-mobile' : 'small'}
          peer={avatarPeer}
          text={avatarPeer ? undefined : message.forwardInfo?.hiddenUserName}
          onClick={avatarPeer ? innerHandlers.handleAvatarClick : undefined}
        />
      )}
      <div className="message-content-wrapper">
        <div className={buildContentClassName(props, look)} style={frame && `width: ${frame.width}px`}>
          {isForwarded && title}
          <MessageContent
            {...props}
            look={look}
            meta={isMetaInText && meta}
            contentWidth={frame?.contentWidth}
            albumLayout={frame?.albumLayout}
            onReplyClick={innerHandlers.handleReplyClick}
            onCancelUpload={innerHandlers.handleCancelUpload}
            onDoubleClick={outerHandlers.handleContentDoubleClick}
          >
            {!isForwarded && title}
          </MessageContent>
          {!isMetaInText && meta}
          {look.canFocus && !look.isGroupInner && (
            <Button
              className="message-action-button"
              color="translucent-white"
              round
              size="tiny"
              ariaLabel={translate('Focus message')}
              onClick={
                props.messageListType === 'pinned' ? innerHandlers.handleFocus : innerHandlers.handleFocusForwarded
              }
            >
              <Icon name="arrow-right" />
            </Button>
          )}
          {look.hasAppendix && <MessageAppendix isOwn={message.isOutgoing} />}
        </div>
      </div>
    </div>
  );
};

export default memo(withGlobal<MessageEntryProps>(selectMessageState)(Message));
