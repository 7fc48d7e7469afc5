/*
 * Renders one row of the participant list: avatar, name, status and microphone icon. The row gets
 * only an id from the list and reads its own records from global state, so the list needn't pass
 * them down. A press or a right click on another person's row opens `ParticipantMenu`, which is
 * mounted only while the trigger holds a position.
 */
import Vexel, { memo, useContextMenuTrigger, usePersistentRef, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectActiveGroupCall, selectChat, selectUser } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { GROUP_CALL_DEFAULT_VOLUME } from '../../../shared/constants';
import type { AppGroupCallParticipant, AppPeer } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { makePressable } from '../../common/helpers/makePressable';
import { renderText } from '../../common/helpers/renderText';
import FullNameTitle from '../../common/peers/FullNameTitle';
import { isPointerPress, openMenuAt } from '../../ui/helpers/openMenuAt';
import Icon from '../../ui/Icon';
import MuteStatusIcon from './MuteStatusIcon';
import ParticipantMenu from './ParticipantMenu';
import { getListStatus, isSpeaking } from './participants';

type OwnProps = { participantId: string; onRemove: (userId: string) => void };
type StateProps = { participant?: AppGroupCallParticipant; peer?: AppPeer };

const Participant = ({ onRemove, participant, peer }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const trigger = useContextMenuTrigger(ref, !participant || participant.isSelf);
  // The row stays empty until both records are there. The hooks are above this line, so that every
  // render calls the same ones.
  if (!participant || !peer) return undefined;

  // A missing volume counts as the default, so the volume icon appears only for a speaker whose
  // volume was really changed.
  const { isSelf, presentation, video, volume = GROUP_CALL_DEFAULT_VOLUME } = participant;
  const { text, tone } = getListStatus(translate, participant);

  // A mouse or touch press opens the menu through the same handler as a right click. Other
  // presses, such as keys, have no useful pointer position, so the row itself is passed as the
  // place.
  function openMenu(event: MouseEvent | KeyboardEvent) {
    if (event instanceof MouseEvent && isPointerPress(event)) trigger.handleContextMenu(event);
    else openMenuAt(ref.current!);
  }

  return (
    <div
      ref={ref}
      className={joinClassNames('Participant', !isSelf && 'interactive')}
      {...makePressable(isSelf ? undefined : openMenu)}
      onMouseDown={trigger.handleBeforeContextMenu}
      onContextMenu={trigger.handleContextMenu}
    >
      <Avatar peer={peer} size="medium" />
      <div className="info">
        <FullNameTitle peer={peer} withEmojiStatus />
        <div className={joinClassNames('status', tone)} dir="auto">
          {presentation && <Icon name="share-screen" />}
          {video && <Icon name="video" />}
          {isSpeaking(participant) && volume !== GROUP_CALL_DEFAULT_VOLUME && <Icon name="volume-3" />}
          <span>{renderText(text)}</span>
        </div>
      </div>
      <MuteStatusIcon participant={participant} />
      {trigger.contextMenuPosition && (
        <ParticipantMenu participant={participant} triggerRef={ref} trigger={trigger} onRemove={onRemove} />
      )}
    </div>
  );
};

/**
 * The id may belong to a user or to a channel in whose name somebody speaks, so the chats are
 * tried after the users.
 */
export default memo(
  withGlobal<OwnProps>(
    (global, { participantId }): StateProps => ({
      participant: selectActiveGroupCall(global)?.participants[participantId],
      peer: selectUser(global, participantId) ?? selectChat(global, participantId),
    }),
  )(Participant),
);
