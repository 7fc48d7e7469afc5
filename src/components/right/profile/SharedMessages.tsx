/*
 * Lists the messages of a chat that have one kind of content, based on search results in the
 * store. The found ids are turned into content ids together with the stored messages, and each
 * item then looks up its own message. Loading more starts another search through actions, and its
 * results come back as new found ids. A separate effect adds the latest messages when the chat
 * gets a new one.
 */
import Vexel, {
  memo,
  type ObserveFn,
  useDeferredEffect,
  useMemo,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { getChatThreadKey, getMessageContentIds } from '../../../global/helpers';
import { selectChat, selectChatMessage, selectChatMessages, selectTabRecord } from '../../../global/selectors';
import type { SharedMediaType } from '../../../global/types';
import type { AppMessage } from '../../../shared/types';
import { showMessage } from '../../common/helpers/showInChat';
import SharedItem from '../../common/sharedMedia/SharedItem';
import ProfileList from './ProfileList';

type OwnProps = { chatId: string; threadId: number; type: SharedMediaType; observe: ObserveFn };
type StateProps = { foundIds?: number[]; lastMessageId?: number };

const EMPTY_TEXTS: Record<SharedMediaType, string> = {
  media: 'SharedMedia.EmptyTitle',
  documents: 'lng_media_file_empty',
  links: 'lng_media_link_empty',
  audio: 'lng_media_song_empty',
  voice: 'lng_media_audio_empty',
};
const PHOTOS_PER_LINE = 3;
const LINE_HEIGHTS_PX: Record<SharedMediaType, number> = { media: 140, documents: 72, links: 88, audio: 72, voice: 72 };

/** All media, files, links or audio messages of a chat. */
const SharedMessages = ({ chatId, threadId, type, observe, foundIds, lastMessageId }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // The messages are read without being a dependency, so the ids are only worked out again when
  // the search results, chat or type change. Without results they stay undefined, which shows as
  // loading.
  const ids = useMemo(
    () => foundIds && getMessageContentIds(selectChatMessages(getGlobal(), chatId) ?? {}, foundIds, type),
    [chatId, foundIds, type],
  );

  const loadMore = useStableCallback(() => {
    // The search below gets no arguments, so the type has to be set before it is called.
    getActions().setLocalMediaSearchType({ mediaType: type });
    getActions().searchMediaMessagesLocal();
  });

  useDeferredEffect(() => {
    // Runs when the tab is opened and whenever the last message changes. The type needn't be a
    // dependency, because the profile uses it as a key and mounts this component anew for each
    // tab. A chat without a last message is skipped.
    if (lastMessageId) getActions().addLatestMediaMessages({ mediaType: type });
  }, [lastMessageId]);

  return (
    <ProfileList
      className={`${type}-list`}
      ids={ids}
      lineHeight={LINE_HEIGHTS_PX[type]}
      itemsPerLine={type === 'media' ? PHOTOS_PER_LINE : 1}
      emptyText={translate(EMPTY_TEXTS[type])}
      observe={observe}
      renderItem={(id) => (
        <Item key={id} chatId={chatId} threadId={threadId} messageId={id} type={type} observe={observe} />
      )}
      onLoadMore={loadMore}
    />
  );
};

type ItemProps = OwnProps & { messageId: number };

/**
 * Takes only its own message from the store. If that message is no longer there, nothing is
 * rendered for its id.
 */
const Item = memo(
  withGlobal<ItemProps>((global, { chatId, messageId }): { message?: AppMessage } => ({
    message: selectChatMessage(global, chatId, messageId),
  }))(
    ({ message, type, threadId, observe }: ItemProps & { message?: AppMessage }) =>
      message && (
        <SharedItem type={type} message={message} observe={observe} threadId={threadId} onMessageSelect={showMessage} />
      ),
  ),
);

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId, type }): StateProps => {
    // `chatId` is used, not the current chat, because another chat may be open while the column closes.
    const search = selectTabRecord(global).localMediaSearch.byChatThreadKey[getChatThreadKey(chatId, threadId)];
    // Each step to the found ids is optional, because a thread has no entry before its first
    // search, and an entry may lack this type.
    return {
      lastMessageId: selectChat(global, chatId)?.lastMessage?.id,
      foundIds: search?.resultsByType?.[type]?.foundIds,
    };
  })(SharedMessages),
);
