/*
 * Shows the user's folders as checkboxes and turns the ticked ones into a list of additions and a
 * list of removals. The folders that hold the chat at opening are the baseline. Ticks are kept
 * apart from it until saving, when the two are compared and one action receives the difference.
 */
import Vexel, { memo, useMemo, useState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { GlobalState } from '../../../global/types';
import { ALL_FOLDER_ID } from '../../../shared/constants';
import CheckboxGroup from '../../ui/choices/CheckboxGroup';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import './ChatFolderModal.scss';

type OwnProps = {
  isOpen: boolean;
  chatId: string;
  onClose: () => void;
  onCloseAnimationEnd?: () => void;
};

type StateProps = {
  foldersById: GlobalState['chatFolders']['byId'];
  folderOrderedIds?: number[];
};

/** Adds a chat to folders, and removes it from others. */
const ChatFolderModal = ({
  isOpen,
  chatId,
  onClose,
  onCloseAnimationEnd,
  foldersById,
  folderOrderedIds,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  // Ids without a loaded folder are dropped here, because `flatMap` removes the empty array.
  const folders = (folderOrderedIds ?? []).filter((id) => id !== ALL_FOLDER_ID).flatMap((id) => foldersById[id] ?? []);
  // The folders are left out of the dependencies on purpose: an update while the dialog is open
  // must not move the baseline that `save` compares with.
  const initialIds = useMemo(
    () =>
      folders
        .filter(({ includedChatIds, pinnedChatIds }) => [includedChatIds, pinnedChatIds].flat().includes(chatId))
        .map(({ id }) => String(id)),
    [isOpen, chatId],
  );
  // Until the first change the state is undefined and the baseline is shown.
  const [chosenIds = initialIds, setChosenIds] = useState<string[]>();

  if (!folderOrderedIds) return undefined;

  function save() {
    // With a baseline of 2 and 5 and ticks at 5 and 3, folder 2 is removed and 3 is added. Folder
    // 5 is in both lists and isn't sent.
    getActions().editChatFolders({
      chatId,
      idsToRemove: initialIds.filter((id) => !chosenIds.includes(id)).map(Number),
      idsToAdd: chosenIds.filter((id) => !initialIds.includes(id)).map(Number),
    });
    onClose();
  }

  return (
    <ConfirmPrompt
      className="ChatFolderModal narrow"
      isOpen={isOpen}
      title={translate('FilterAddTo')}
      confirmLabel={translate('FilterAddTo')}
      confirmHandler={save}
      onClose={onClose}
      onCloseAnimationEnd={onCloseAnimationEnd}
    >
      <CheckboxGroup
        options={folders.map(({ id, title }) => ({ label: title, value: String(id) }))}
        selected={chosenIds}
        round
        onChange={setChosenIds}
      />
    </ConfirmPrompt>
  );
};

export default memo(
  withGlobal<OwnProps>(
    ({ chatFolders }): StateProps => ({ foldersById: chatFolders.byId, folderOrderedIds: chatFolders.orderedIds }),
  )(ChatFolderModal),
);
