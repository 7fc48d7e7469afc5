import Vexel, { memo, useStableCallback, useState } from '../../../framework';
import { getActions } from '../../../global';
import SaveButton from '../../ui/SaveButton';
import AudiencePicker, { type AudienceCandidates } from './AudiencePicker';

type OwnProps = AudienceCandidates & { isActive: boolean; closeFriendIds: string[]; onClose: () => void };

/** Selects the close friends. They are the same for all stories, so they are saved separately. */
const CloseFriendsPicker = ({ isActive, closeFriendIds, onClose, ...candidates }: OwnProps) => {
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
      <SaveButton isShown={isActive && Boolean(newIds)} onClick={save} />
    </div>
  );
};

export default memo(CloseFriendsPicker);
