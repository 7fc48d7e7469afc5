import Vexel, { useTranslateFunction } from '../../../framework';
import { getUserFirstOrLastName, isChatBasicGroup, isChatSuperGroup } from '../../../global/helpers';
import { selectBot, selectChat, selectIsCurrentUser, selectUser } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { renderText } from '../../common/helpers/renderText';
import ChoiceDialog from '../../ui/dialogs/ChoiceDialog';

/** Describes for whom a message would be deleted. */
export type DeletionReach = {
  canDeleteForAll?: boolean;
  /** The name of the other person in a private chat. */
  contactName?: string;
  willDeleteForCurrentUserOnly?: boolean;
  willDeleteForAll?: boolean;
};

type OwnProps = DeletionReach & {
  isOpen: boolean;
  title: string;
  question: string;
  currentUserHint: string;
  allHint: string;
  /** Key of the label for deleting for both. Its parameter is the name of the contact. */
  forContactLangKey: string;
  onDelete: (shouldDeleteForAll: boolean) => void;
  onClose: () => void;
};

/** Asks for confirmation before messages are deleted. Where there is a choice, the user also decides for whom. */
const DeletionDialog = ({
  isOpen,
  title,
  question,
  currentUserHint,
  allHint,
  forContactLangKey,
  canDeleteForAll,
  contactName,
  willDeleteForCurrentUserOnly,
  willDeleteForAll,
  onDelete,
  onClose,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const forAllLabel = contactName
    ? renderText(translate(forContactLangKey, contactName), ['simple_markdown', 'emoji'])
    : translate('Conversation.DeleteMessagesForEveryone');

  return (
    <ChoiceDialog
      isOpen={isOpen}
      className="delete"
      title={title}
      texts={[question, willDeleteForCurrentUserOnly && currentUserHint, willDeleteForAll && allHint]}
      choices={[
        canDeleteForAll && { label: forAllLabel, isDestructive: true, onSelect: () => onDelete(true) },
        {
          label: translate(canDeleteForAll ? 'ChatList.DeleteForCurrentUser' : 'Delete'),
          isDestructive: true,
          onSelect: () => onDelete(false),
        },
      ]}
      onClose={onClose}
    />
  );
};

/** Returns nothing for scheduled messages: only the user has them, so there is nothing to choose or to explain. */
export function selectDeletionReach(
  global: GlobalState,
  chatId: string,
  canDeleteForAll?: boolean,
  isScheduled?: boolean,
): DeletionReach {
  const chat = selectChat(global, chatId);
  if (!chat || isScheduled) return {};

  return {
    canDeleteForAll,
    contactName: selectIsCurrentUser(global, chatId) ? undefined : getUserFirstOrLastName(selectUser(global, chatId)),
    willDeleteForCurrentUserOnly: (isChatBasicGroup(chat) && !canDeleteForAll) || Boolean(selectBot(global, chatId)),
    willDeleteForAll: isChatSuperGroup(chat),
  };
}

export default DeletionDialog;
