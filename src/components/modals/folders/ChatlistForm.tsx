import Vexel, { useState, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { EMPTY_LIST } from '../../../shared/collections';
import { renderText } from '../../common/helpers/renderText';
import Picker from '../../common/picker/Picker';
import Button from '../../ui/Button';

type OwnProps = {
  /** The chats in the list. All of them are selected at first. */
  peerIds: string[];
  /** Chats in `peerIds` that the user has already joined. They can't be deselected. */
  joinedIds?: string[];
  /** Chats that are already in the folder. They are shown below the list. */
  alreadyIds?: string[];
  description?: string;
  isChoiceNeeded?: boolean;
  /** Both functions receive the number of selected chats that the user hasn't joined yet. */
  getHeader: (count: number) => string;
  getButtonText: (count: number) => string;
  onSubmit: (peerIds: string[]) => void;
};

const ChatlistForm = ({
  peerIds,
  joinedIds = EMPTY_LIST,
  alreadyIds = EMPTY_LIST,
  description,
  isChoiceNeeded,
  getHeader,
  getButtonText,
  onSubmit,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const [selectedIds, setSelectedIds] = useState(peerIds);
  const areAllSelected = selectedIds.length === peerIds.length;
  const count = selectedIds.filter((id) => !joinedIds.includes(id)).length;

  function submit() {
    getActions().closeChatlistModal();
    onSubmit(selectedIds);
  }

  return (
    <>
      {description && <p className="description">{renderText(description, ['simple_markdown', 'emoji'])}</p>}
      {peerIds.length > 0 && (
        <>
          <div className="peers-header">
            <h4>{getHeader(count)}</h4>
            {joinedIds.length < peerIds.length && (
              <Button
                size="tiny"
                fluid
                isText
                onClick={() => setSelectedIds(areAllSelected ? [...joinedIds] : peerIds)}
              >
                {translate(areAllSelected ? 'DeselectAll' : 'SelectAll')}
              </Button>
            )}
          </div>
          <Picker
            itemIds={peerIds}
            selectedIds={selectedIds}
            lockedIds={joinedIds}
            isRoundCheckbox
            onSelectedIdsChange={setSelectedIds}
          />
        </>
      )}
      {alreadyIds.length > 0 && (
        <>
          <div className="peers-header">
            <h4>{translate('FolderLinkHeaderAlready')}</h4>
          </div>
          <Picker itemIds={alreadyIds} selectedIds={alreadyIds} lockedIds={alreadyIds} isRoundCheckbox />
        </>
      )}
      <Button className="submit" disabled={isChoiceNeeded && !selectedIds.length} onClick={submit}>
        {renderText(getButtonText(count))}
        {count > 0 && <span className="badge">{count}</span>}
      </Button>
    </>
  );
};

export default ChatlistForm;
