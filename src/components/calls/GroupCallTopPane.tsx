import Vexel, {
  memo,
  useDeferredEffect,
  useMemo,
  useOpenCloseTransition,
  usePersistentRef,
  usePreviousWhileEmpty,
  useStableCallback,
  useTranslateFunction,
} from '../../framework';
import { getActions, getGlobal, withGlobal } from '../../global';
import { selectChat, selectChatGroupCall, selectTabRecord, selectUser } from '../../global/selectors';
import { joinClassNames } from '../../shared/classNames';
import { dropFalsy } from '../../shared/collections';
import type { AppGroupCall } from '../../shared/types';
import AvatarList from '../common/avatar/AvatarList';
import Button from '../ui/Button';
import { useReadingTime } from '../ui/helpers/useReadingTime';
import './GroupCallTopPane.scss';

type OwnProps = { chatId: string };
type StateProps = { groupCall?: AppGroupCall; isActive: boolean; isConnected: boolean };

const AVATARS_COUNT = 3;
/** The voice chat of a chat that the user opens is known sooner. A bar that appears later is for a new one. */
const LOADING_MS = 3000;

/** A bar in the chat that lets the user join its voice chat. */
const GroupCallTopPane = ({ chatId, groupCall, isActive, isConnected }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(Boolean(groupCall && isActive));

  const openedAtRef = usePersistentRef(performance.now());
  const isNew = useMemo(() => isActive && performance.now() - openedAtRef.current > LOADING_MS, [isActive]);
  const isReadable = useReadingTime(isNew);

  const callId = groupCall?.id;
  // Without a connection, requests get no answer, and people come and leave unnoticed. So the data loads again after it.
  const shouldSubscribe = Boolean(isConnected && callId && (isActive || !groupCall?.isLoaded));
  useDeferredEffect(() => {
    if (!callId || !shouldSubscribe) return undefined;
    getActions().subscribeToGroupCallUpdates({ id: callId, subscribed: true });
    return () => getActions().subscribeToGroupCallUpdates({ id: callId, subscribed: false });
  }, [callId, shouldSubscribe]);

  // While the bar closes, it keeps the number and the avatars.
  const count = usePreviousWhileEmpty(groupCall?.participantsCount || undefined) ?? 0;
  const firstIds = Object.keys(groupCall?.participants ?? {}).slice(0, AVATARS_COUNT);
  const peers = useMemo(() => {
    const global = getGlobal();
    return firstIds.length
      ? dropFalsy(firstIds.map((id) => selectUser(global, id) ?? selectChat(global, id)))
      : undefined;
  }, [firstIds.join()]);
  const shownPeers = usePreviousWhileEmpty(peers);

  const join = useStableCallback(() => getActions().requestMasterAndJoinGroupCall({ chatId }));

  if (!shouldRender) return undefined;
  return (
    // biome-ignore lint/a11y: the button inside has the same action for keyboard users
    <div className={joinClassNames('GroupCallTopPane', transitionClassNames)} inert={!isReadable} onClick={join}>
      <div className="info">
        <div className="title">{translate('VoipGroupVoiceChat')}</div>
        <div className="participants-count">{translate('Participants', count, 'i')}</div>
      </div>
      <AvatarList className="avatars" size="small" peers={shownPeers} />
      <Button round className="join" noFastClick onClick={join} shouldStopPropagation>
        {translate('VoipChatJoin')}
      </Button>
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    const groupCall = selectChatGroupCall(global, chatId);
    const { activeGroupCallId } = global.groupCalls;
    const isConnected = global.connectionState === 'connectionStateReady';
    // The call runs in the master tab. In other tabs, the bar stays, because joining there moves the call.
    const isHere = Boolean(activeGroupCallId) && selectTabRecord(global).isMasterTab;
    if (groupCall) {
      const isOther = !isHere || activeGroupCallId !== groupCall.id;
      const isActive = isOther && Boolean(groupCall.isLoaded) && groupCall.participantsCount > 0;
      return { groupCall, isActive, isConnected };
    }
    const chat = selectChat(global, chatId);
    return { isActive: !isHere && Boolean(chat?.isCallActive && chat.isCallNotEmpty), isConnected };
  })(GroupCallTopPane),
);
