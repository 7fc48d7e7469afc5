/*
 * Offers a way into the scheduled messages of a thread, but only in a list of type `thread` and
 * while the global state holds at least one scheduled id. Once ready, the component asks for the
 * scheduled history itself, and the loaded ids can then make the button appear.
 */
import Vexel, { memo, useDeferredEffect, useStableCallback, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectScheduledIds } from '../../global/selectors';
import type { MessageListType } from '../../global/types';
import IconButton from '../ui/IconButton';

type OwnProps = { chatId: string; threadId: number; messageListType: MessageListType; isReady: boolean };
type StateProps = { isShown: boolean };

const ScheduledMessagesButton = ({ chatId, threadId, isReady, isShown }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  useDeferredEffect(() => {
    if (isReady) getActions().loadScheduledHistory({ chatId });
  }, [isReady]);

  const handleClick = useStableCallback(() => getActions().openThread({ chatId, threadId, type: 'scheduled' }));

  // This return has to follow the hooks, because the history must be loaded even while there is
  // nothing to show.
  if (!isShown) return undefined;
  return (
    <IconButton icon="schedule" size="default" ariaLabel={translate('Open scheduled messages')} onClick={handleClick} />
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId, threadId, messageListType }): StateProps => ({
      isShown: messageListType === 'thread' && Boolean(selectScheduledIds(global, chatId, threadId)?.length),
    }),
  )(ScheduledMessagesButton),
);
