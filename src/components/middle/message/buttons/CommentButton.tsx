/*
 * Turns the thread info of a post into a pressable row with recent repliers, a comment count and
 * an arrow. Pressing it dispatches openThread; the loading state then comes back through the tab's
 * global state, which is matched against this thread, so the component keeps no loading flag of
 * its own.
 */
import Vexel, { memo, useIsDelayElapsed, useMemo, useTranslateFunction } from '../../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../../global';
import { selectPeer, selectTabRecord } from '../../../../global/selectors';
import { joinClassNames } from '../../../../shared/classNames';
import { dropFalsy } from '../../../../shared/collections';
import { formatIntegerCompact } from '../../../../shared/formats/numberFormats';
import type { AppCommentsInfo } from '../../../../shared/types';
import AvatarList from '../../../common/avatar/AvatarList';
import { makePressable } from '../../../common/helpers/makePressable';
import RollingCounter from '../../../ui/counters/RollingCounter';
import Icon from '../../../ui/Icon';
import Spinner from '../../../ui/placeholders/Spinner';
import './CommentButton.scss';

type OwnProps = {
  threadInfo: AppCommentsInfo;
  /** The message has no bubble, so the button lies on the background of the chat. */
  isCustomShape?: boolean;
};

type StateProps = { isLoading: boolean };

/** A spinner appears if the comments take longer to load. */
const SPINNER_DELAY_MS = 450;
/**
 * Stands in for the number during translation, so the text can be split there and the rolling
 * counter put in between.
 */
const COUNT_PLACE = '%COMMENTS_COUNT%';

/** The button below a channel post that opens its comments. */
const CommentButton = ({ threadInfo, isCustomShape, isLoading }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // The delay only runs while loading, and the final check removes the spinner as soon as loading
  // ends. A load of 300 ms never shows it.
  const isSpinnerDue = useIsDelayElapsed([isLoading], isLoading ? SPINNER_DELAY_MS : undefined) && isLoading;
  const { chatId, originMessageId, originChannelId, messagesCount, recentReplierIds } = threadInfo;
  const { lastMessageId, lastReadInboxMessageId } = threadInfo;

  // Peers that are not in the global state are dropped. If none remain, the row shows an icon
  // instead of avatars.
  const repliers = useMemo(
    () => dropFalsy((recentReplierIds ?? []).map((id) => selectPeer(getGlobal(), id))),
    [recentReplierIds],
  );
  // Comes after the hooks, which must run in the same order on each render. A count of 0 passes
  // and shows the invitation to comment.
  if (messagesCount === undefined) return undefined;

  const open = () => getActions().openThread({ isComments: true, chatId, originMessageId, originChannelId });
  // Needs both ids: read up to 40 with 42 as the last is unread, 42 and 42 is not, and a missing
  // id counts as read.
  const hasUnread = lastReadInboxMessageId && lastMessageId && lastReadInboxMessageId < lastMessageId;
  const count = formatIntegerCompact(messagesCount);
  // A text like "%COMMENTS_COUNT% comments" gives an empty part before and " comments" after.
  const [before, after] = translate('CommentsCount', COUNT_PLACE, undefined, messagesCount).split(COUNT_PLACE);

  return (
    <div
      className={joinClassNames(
        'CommentButton',
        hasUnread && 'has-unread',
        isCustomShape && 'CommentButton-custom-shape',
        isLoading && 'loading',
      )}
      data-cnt={count}
      dir={translate.isRtl ? 'rtl' : 'ltr'}
      {...makePressable(open)}
    >
      {repliers.length ? (
        <AvatarList className="recent-repliers" peers={repliers} size="small" />
      ) : (
        <Icon name={isCustomShape ? 'comments-sticker' : 'comments'} />
      )}
      <div className="label">
        {messagesCount ? (
          <>
            {before}
            <RollingCounter text={count} />
            {after}
          </>
        ) : (
          translate('LeaveAComment')
        )}
      </div>
      <div className="CommentButton_right">
        {isSpinnerDue ? <Spinner color={isCustomShape ? 'white' : 'blue'} /> : <Icon name="next" />}
      </div>
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { threadInfo }): StateProps => {
    const { loadingThread } = selectTabRecord(global);
    // Both channel and message must match, so a thread loading for another post leaves this button
    // idle.
    return {
      isLoading:
        loadingThread?.loadingChatId === threadInfo.originChannelId &&
        loadingThread.loadingMessageId === threadInfo.originMessageId,
    };
  })(CommentButton),
);
