import { createLocationHash } from '../../app/page/locationHash';
import Vexel, { memo, useHistoryLayer } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { MessageListEntry } from '../../global/types';

type StateProps = { messageLists: MessageListEntry[] };

/**
 * Adds an entry to the browser's history for each open chat, so that
 * Back closes the last one. The address names the current chat.
 */
const MessageListHistoryLayers = ({ messageLists }: StateProps) => (
  <>
    {messageLists.map(({ chatId, threadId, type }, index) => {
      const hash = createLocationHash(chatId, type, threadId);
      return <MessageListLayer key={`${index} ${hash}`} hash={hash} />;
    })}
  </>
);

const MessageListLayer = ({ hash }: { hash: string }) => {
  useHistoryLayer({ isActive: true, isBehind: true, hash, onBack: () => getActions().openPreviousChat() });
  return undefined;
};

export default memo(
  withGlobal((global): StateProps => ({ messageLists: selectTabRecord(global).messageLists }))(
    MessageListHistoryLayers,
  ),
);
