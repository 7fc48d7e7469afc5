import Vexel, { memo, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import FloatingActionButton from '../../ui/FloatingActionButton';
import Icon from '../../ui/Icon';
import AudiencePicker, { type AudienceCandidates } from './AudiencePicker';

type OwnProps = AudienceCandidates & { isActive: boolean; closeFriendIds: string[]; onClose: () => void };

/** Close friends are the same for all stories, so they are saved by themselves. */
const CloseFriendsPicker = ({ isActive, closeFriendIds, onClose, ...candidates }: OwnProps) => {
  const translate = useTranslateFunction();
  const [newIds, setNewIds] = useState<string[]>();

  const save = useStableCallback(() => {
    getActions().saveCloseFriends({ userIds: newIds! });
    onClose();
  });

  return (
    <div className="with-floating-button">
      <AudiencePicker
        {...candidates}
        id="close-friends"
        isActive={isActive}
        selectedIds={newIds ?? closeFriendIds}
        onSelect={setNewIds}
      />
      <FloatingActionButton isShown={isActive && Boolean(newIds)} ariaLabel={translate('Save')} onClick={save}>
        <Icon name="check" />
      </FloatingActionButton>
    </div>
  );
};

export default memo(CloseFriendsPicker);
