import Vexel, { memo, useMountEffect, useStableCallback } from '../../../framework';
import { getActions } from '../../../global';
import { useEdits } from '../../ui/helpers/useEdits';
import SaveButton from '../../ui/SaveButton';
import AudiencePicker, { type AudienceCandidates } from './AudiencePicker';

type OwnProps = AudienceCandidates & { isActive: boolean; closeFriendIds: string[]; onClose: () => void };

/** Selects the close friends. They are the same for all stories, so they are saved separately. */
const CloseFriendsPicker = ({ isActive, closeFriendIds, onClose, ...candidates }: OwnProps) => {
  const { value: chosenIds, edit } = useEdits(closeFriendIds);

  // The server doesn't tell when the list changes on another device.
  useMountEffect(() => getActions().loadContactList());

  const save = useStableCallback(() => {
    getActions().saveCloseFriends({ formerIds: closeFriendIds, userIds: chosenIds });
    onClose();
  });

  return (
    <div className="with-floating-button">
      <AudiencePicker
        {...candidates}
        id="close-friends"
        isActive={isActive}
        selectedIds={chosenIds}
        onSelect={(ids) => edit(() => ids)}
      />
      <SaveButton isShown={isActive && chosenIds !== closeFriendIds} onClick={save} />
    </div>
  );
};

export default memo(CloseFriendsPicker);
