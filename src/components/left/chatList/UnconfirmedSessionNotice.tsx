/*
 * Shows a notice while one of the active sessions waits to be confirmed. The session comes from
 * the global state, and the buttons only dispatch an action with its hash, so the notice stays
 * until the sessions in the state change. Its height goes to the list in two ways: from the resize
 * observer while it is shown, and as 0 once there is no session.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useMemo,
  usePersistentRef,
  useSharedResizeObserver,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { describeSession } from '../../../global/helpers';
import { FRESH_AUTH_PERIOD } from '../../../shared/constants';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppSession } from '../../../shared/types';
import Button from '../../ui/Button';
import './UnconfirmedSessionNotice.scss';

type OwnProps = {
  /** Reports the height of the notice, so that the list can leave room for it. */
  onHeightChange: (height: number) => void;
};

type StateProps = { sessions: Record<string, AppSession> };

/** Asks the user to confirm a new sign-in on another device. */
const UnconfirmedSessionNotice = ({ onHeightChange, sessions }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const session = useMemo(() => findUnconfirmedSession(Object.values(sessions)), [sessions]);

  // Without a session there is no element to measure, so the observer is switched off then.
  useSharedResizeObserver(ref, () => onHeightChange(ref.current!.offsetHeight), !session);
  // A removed element reports no size. Without this 0, the list would keep a gap where the notice
  // was.
  useDeferredEffect(() => {
    if (!session) onHeightChange(0);
  }, [session]);

  if (!session) return undefined;

  const { hash } = session;
  const { changeSessionSettings, denyAuthorization } = getActions();

  return (
    <div ref={ref} className="UnconfirmedSessionNotice" role="status">
      <h3 dir="auto">{translate('UnconfirmedAuthTitle')}</h3>
      <p dir="auto">{translate('UnconfirmedAuthSingle', describeSession(session))}</p>
      <div className="buttons">
        <Button isText fluid size="smaller" onClick={() => changeSessionSettings({ hash, isConfirmed: true })}>
          {translate('UnconfirmedAuthConfirm')}
        </Button>
        <Button isText fluid size="smaller" color="danger" onClick={() => denyAuthorization({ hash })}>
          {translate('UnconfirmedAuthDeny')}
        </Button>
      </div>
    </div>
  );
};

/** Finds the newest session that isn't confirmed yet. */
function findUnconfirmedSession(sessions: readonly AppSession[]) {
  // A device that has only just signed in isn't asked about others, and neither is one whose own
  // session is unknown. If the period were 100 seconds, a current session 99 seconds old would
  // give no notice, and one 100 seconds old could.
  const current = sessions.find(({ isCurrent }) => isCurrent);
  if (!current || serverNowSeconds() - current.dateCreated < FRESH_AUTH_PERIOD) return undefined;
  // Sorts in descending order of date, so index 0 is the newest, or undefined if none is
  // unconfirmed. `filter` returns a new array, so the sorting doesn't touch the argument.
  return sessions.filter(({ isUnconfirmed }) => isUnconfirmed).sort((a, b) => b.dateCreated - a.dateCreated)[0];
}

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ sessions: global.activeSessions.byHash }))(UnconfirmedSessionNotice),
);
