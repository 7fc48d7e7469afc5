/*
 * Shows the context menu of a participant, with a volume slider and the actions the user may take.
 * The slider keeps its own percentage for an immediate response, while `applyVolume` sends the
 * value to the call at a limited rate. Muting for oneself runs through the same path as the
 * slider, as volume 0; an admin's mute is a separate action that affects everybody. Removal is
 * only passed up by id.
 */
import { LOCAL_VXS_ANIMATIONS } from '../../../assets/localAnimations';
import Vexel, {
  memo,
  type Ref,
  stopPropagation,
  type useContextMenuTrigger,
  useStableCallback,
  useState,
  useThrottledFunction,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectActiveGroupCall, selectIsGroupCallAdmin } from '../../../global/selectors';
import type { RLottieSegment } from '../../../lib/stickerPlayer';
import { dropFalsy } from '../../../shared/collections';
import { GROUP_CALL_DEFAULT_VOLUME, GROUP_CALL_VOLUME_MULTIPLIER } from '../../../shared/constants';
import { isUserId } from '../../../shared/peerIds';
import type { AppGroupCallParticipant } from '../../../shared/types';
import AnimatedIcon from '../../common/stickers/AnimatedIcon';
import RangeSlider from '../../ui/choices/RangeSlider';
import ContextActionsMenu from '../../ui/menus/ContextActionsMenu';
import type { ContextMenuAction } from '../../ui/menus/contextActions';
import { minimizeCall } from '../CallWindow';
import { isMutedByAdmin } from './participants';
import './ParticipantMenu.scss';

type OwnProps = {
  participant: AppGroupCallParticipant;
  triggerRef: Ref<HTMLElement | undefined>;
  trigger: ReturnType<typeof useContextMenuTrigger>;
  onRemove: (userId: string) => void;
};
type StateProps = { isAdmin: boolean };

/**
 * Played at 0 percent; any other value plays the loud segment, which begins at 17, where this one
 * ends.
 */
const SILENT_SEGMENT: RLottieSegment = [0, 17];
const LOUD_SEGMENT: RLottieSegment = [17, 34];
const MAX_PERCENT = 200;
const SEND_INTERVAL_MS = 500;

/** The volume of a participant, and the actions for admins. */
const ParticipantMenu = ({ participant, triggerRef, trigger, onRemove, isAdmin }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { id: participantId, isMutedByMe, volume = GROUP_CALL_DEFAULT_VOLUME } = participant;
  const hasNoWord = isMutedByAdmin(participant);
  // Stored volumes are percentages times the multiplier, so this reverses the product in
  // `applyVolume`. Rounding down keeps the slider on whole percentages.
  const storedPercent = Math.floor(volume / GROUP_CALL_VOLUME_MULTIPLIER);
  // Read once, when the menu is mounted. Later changes in the store don't move the slider under
  // the user's finger. Somebody muted by the user starts at 0, although the stored volume may be
  // higher.
  const [percent, setPercent] = useState(isMutedByMe ? 0 : storedPercent);

  // The throttled call may run after the menu has closed, so it isn't tied to the component.
  const applyVolumeSoon = useThrottledFunction(
    (value: number) => applyVolume(participantId, value),
    [participantId],
    SEND_INTERVAL_MS,
  );
  // The display changes at once, and only the sending is throttled.
  const changeVolume = useStableCallback((value: number) => {
    setPercent(value);
    applyVolumeSoon(value);
  });

  function getMuteAction(): ContextMenuAction {
    if (isAdmin) {
      return {
        title: translate(hasNoWord ? 'VoipGroupAllowToSpeak' : 'VoipMute'),
        icon: hasNoWord ? 'microphone' : 'hand-stop',
        // The slider is hidden while the person is muted by an admin. It is set to the stored
        // volume here, since it may return after this.
        handler: () => {
          if (hasNoWord) setPercent(storedPercent);
          getActions().toggleGroupCallMute({ participantId, value: !hasNoWord });
        },
      };
    }
    return {
      title: translate(isMutedByMe ? 'VoipGroupUnmuteForMe' : 'VoipGroupMuteForMe'),
      icon: isMutedByMe ? 'speaker-story' : 'speaker-muted-story',
      // Unmuting sets 100 percent and doesn't restore an earlier volume.
      handler: () => changeVolume(isMutedByMe ? 100 : 0),
    };
  }

  // For users who aren't admins, the last entry is false and is dropped.
  const actions = dropFalsy<ContextMenuAction>([
    {
      title: translate('VoipGroupOpenProfile'),
      icon: 'user',
      handler: () => {
        minimizeCall();
        getActions().openChat({ id: participantId });
      },
    },
    getMuteAction(),
    // Participants who speak in the name of a channel aren't members, so they can't be removed.
    isAdmin &&
      isUserId(participantId) && {
        title: translate('VoipGroupUserRemove'),
        icon: 'delete-user',
        destructive: true,
        // Nothing is removed yet: the id goes up to `GroupCall`, which opens a dialog for it.
        handler: () => onRemove(participantId),
      },
  ]);

  return (
    <ContextActionsMenu
      actions={actions}
      triggerRef={triggerRef}
      trigger={trigger}
      ariaLabel={translate('VoipGroupVoiceChat')}
      bubbleClassName="ParticipantMenu component-theme-dark"
      header={
        !hasNoWord && (
          // biome-ignore lint/a11y: the handler only keeps the menu open
          <div className={`volume ${getLevel(percent)}`} onClick={stopPropagation}>
            <AnimatedIcon
              vxsUrl={LOCAL_VXS_ANIMATIONS.Speaker}
              playSegment={percent ? LOUD_SEGMENT : SILENT_SEGMENT}
              size={24}
              nonInteractive
              noTransition
            />
            <RangeSlider
              ariaLabel={translate('Volume')}
              max={MAX_PERCENT}
              value={percent}
              renderValue={(value) => `${value}%`}
              onChange={changeVolume}
            />
            <span className="percent">{percent}%</span>
          </div>
        )
      }
    />
  );
};

/**
 * For 0, a user who isn't an admin mutes the person for themselves, and the stored volume isn't
 * touched. For an admin, 0 becomes volume 1 by `Math.max`. Any value that sets a volume also lifts
 * the user's own mute, as the person would stay silent otherwise. The state is read at the time of
 * the call, because a throttled call may come late.
 */
function applyVolume(participantId: string, value: number) {
  const global = getGlobal();
  const { setGroupCallParticipantVolume, toggleGroupCallMute } = getActions();
  // An admin's mute silences the person for everybody, so admins get the lowest volume instead.
  if (!value && !selectIsGroupCallAdmin(global)) {
    toggleGroupCallMute({ participantId, value: true });
    return;
  }
  setGroupCallParticipantVolume({ participantId, volume: Math.max(1, value * GROUP_CALL_VOLUME_MULTIPLIER) });
  const isMutedByMe = selectActiveGroupCall(global)?.participants[participantId]?.isMutedByMe;
  if (isMutedByMe) toggleGroupCallMute({ participantId, value: false });
}

/**
 * The lower bounds are inclusive: 49 is 'low', 50 'medium', 100 'normal' and 150 'high'.
 */
function getLevel(percent: number) {
  if (percent < 50) return 'low';
  if (percent < 100) return 'medium';
  return percent < 150 ? 'normal' : 'high';
}

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ isAdmin: selectIsGroupCallAdmin(global) }))(ParticipantMenu),
);
