import Vexel, { memo, useContextMenuTrigger, usePersistentRef, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectActiveGroupCall, selectChat, selectUser } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import type { AppGroupCallParticipant, AppPeer } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { makePressable } from '../../common/helpers/makePressable';
import { renderText } from '../../common/helpers/renderText';
import FullNameTitle from '../../common/peers/FullNameTitle';
import Icon from '../../ui/Icon';
import MuteStatusIcon from './MuteStatusIcon';
import ParticipantMenu from './ParticipantMenu';
import { FULL_VOLUME, getListStatus, isSpeaking } from './participants';

type OwnProps = { participantId: string; onRemove: (userId: string) => void };
type StateProps = { participant?: AppGroupCallParticipant; peer?: AppPeer };

const Participant = ({ onRemove, participant, peer }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const trigger = useContextMenuTrigger(ref, !participant || participant.isSelf);
  if (!participant || !peer) return undefined;

  const { isSelf, presentation, video, volume = FULL_VOLUME } = participant;
  const { text, tone } = getListStatus(translate, participant);

  return (
    <div
      ref={ref}
      className={joinClassNames('Participant', !isSelf && 'interactive')}
      {...makePressable(isSelf ? undefined : (event) => openMenu(event, ref.current!, trigger.handleContextMenu))}
      onMouseDown={trigger.handleBeforeContextMenu}
      onContextMenu={trigger.handleContextMenu}
    >
      <Avatar peer={peer} size="medium" />
      <div className="info">
        <FullNameTitle peer={peer} withEmojiStatus />
        <div className={joinClassNames('status', tone)} dir="auto">
          {presentation && <Icon name="share-screen" />}
          {video && <Icon name="video" />}
          {isSpeaking(participant) && volume !== FULL_VOLUME && <Icon name="volume-3" />}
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

/** A key says nothing of a place. */
function openMenu(event: MouseEvent | KeyboardEvent, row: HTMLElement, open: (event: MouseEvent) => void) {
  if (event instanceof MouseEvent) {
    open(event);
    return;
  }
  const { left, top, width, height } = row.getBoundingClientRect();
  const init = { clientX: left + width / 2, clientY: top + height / 2, bubbles: true, cancelable: true };
  row.dispatchEvent(new MouseEvent('contextmenu', init));
}

export default memo(
  withGlobal<OwnProps>(
    (global, { participantId }): StateProps => ({
      participant: selectActiveGroupCall(global)?.participants[participantId],
      peer: selectUser(global, participantId) ?? selectChat(global, participantId),
    }),
  )(Participant),
);
