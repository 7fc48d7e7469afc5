import Vexel, { memo, usePersistentRef } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import type { ChatDialogRequest } from '../../../global/types';
import ReportModal from '../report/ReportModal';
import ChatFolderModal from './ChatFolderModal';
import DeleteChatModal from './DeleteChatModal';
import MuteChatModal from './MuteChatModal';

type OwnProps = { isOpen: boolean };
type StateProps = { request?: ChatDialogRequest };

/** The dialogs that the context menu of a chat can open. */
const ChatDialog = ({ isOpen, request }: OwnProps & StateProps) => {
  // A dialog stays rendered while it closes. The key gives the next
  // one a new component, so that nothing of the last choice remains.
  const shownRef = usePersistentRef<{ request?: ChatDialogRequest; key: number }>({ key: 0 });
  if (request && request !== shownRef.current.request) shownRef.current = { request, key: shownRef.current.key + 1 };
  const { request: shown, key } = shownRef.current;
  if (!shown) return undefined;

  const { dialog, chatId, topicId } = shown;
  const props = { key, isOpen, chatId, onClose: () => getActions().closeChatDialog() };
  switch (dialog) {
    case 'delete':
      return <DeleteChatModal {...props} />;
    case 'folders':
      return <ChatFolderModal {...props} />;
    case 'mute':
      return <MuteChatModal {...props} topicId={topicId} />;
    case 'report':
      return <ReportModal {...props} subject="peer" peerId={chatId} />;
  }
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ request: selectTabRecord(global).chatDialog }))(ChatDialog),
);
