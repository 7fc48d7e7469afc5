/*
 * Shows the current session, the other sessions and the period after which inactive ones end. The
 * data comes from the global state as props, and user choices go back as actions, so the list
 * changes only when that state does. A row reports its hash, which is kept here and looked up
 * again on each render to feed the details dialog. Ending all other sessions first passes through
 * a confirmation prompt.
 */
import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  useMemo,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { GlobalState } from '../../../global/types';
import type { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import DeliberateRadioGroup from '../../ui/choices/DeliberateRadioGroup';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import ListItem from '../../ui/lists/ListItem';
import SessionModal from './SessionModal';
import SessionRow from './SessionRow';
import { findSessionPeriod, getSessionPeriods } from './sessionPeriods';
import './ActiveSessions.scss';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive'>;
type StateProps = GlobalState['activeSessions'];

/** The devices that are signed in to the account. */
const ActiveSessions = ({ isActive, byHash, orderedHashes, ttlDays }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // Only the hash is stored, not the session. The dialog therefore shows the latest settings, and
  // it gets undefined once the session is gone from `byHash`.
  const [openHash, setOpenHash] = useState<string>();
  const [isEndingAll, askToEndAll, stopAsking] = useBooleanState();

  // Reloads the sessions each time the screen becomes active, since they can change on other
  // devices.
  useDeferredEffect(() => {
    if (isActive) getActions().loadAuthorizations();
  }, [isActive]);

  const sessions = orderedHashes.map((hash) => byHash[hash]);
  // Undefined while no sessions are loaded. In that case its whole section is left out, including
  // the button that ends the others.
  const currentSession = sessions.find(({ isCurrent }) => isCurrent);
  const otherSessions = sessions.filter(({ isCurrent }) => !isCurrent);

  // For a stored period of 200 days, `findSessionPeriod` returns "365", which isn't among these
  // options, so no radio button is selected.
  const periods = useMemo(() => getSessionPeriods(translate, ttlDays), [translate, ttlDays]);
  // The radio group works with strings, whereas the action takes a number of days.
  const choosePeriod = useStableCallback((days: string) => getActions().changeSessionTtl({ days: Number(days) }));
  const endAll = useStableCallback(() => {
    stopAsking();
    getActions().terminateAllAuthorizations();
  });
  const closeSession = useStableCallback(() => setOpenHash(undefined));

  return (
    <div className="custom-scroll">
      {currentSession && (
        <section>
          <h4>{translate('AuthSessions.CurrentSession')}</h4>
          <SessionRow session={currentSession} />
          {otherSessions.length > 0 && (
            <ListItem icon="stop" destructive onClick={askToEndAll}>
              {translate('TerminateAllSessions')}
            </ListItem>
          )}
        </section>
      )}
      {otherSessions.length > 0 && (
        <section>
          <h4>{translate('OtherSessions')}</h4>
          {otherSessions.map((session) => (
            <SessionRow key={session.hash} session={session} onOpen={setOpenHash} />
          ))}
        </section>
      )}
      <section>
        <h4>{translate('TerminateOldSessionHeader')}</h4>
        <p className="hint">{translate('IfInactiveFor')}</p>
        <DeliberateRadioGroup
          name="session_ttl"
          options={periods}
          selected={findSessionPeriod(ttlDays)}
          onChange={choosePeriod}
        />
      </section>
      <ConfirmPrompt
        isOpen={isEndingAll}
        text={translate('AreYouSureSessions')}
        confirmLabel={translate('TerminateAllSessions')}
        confirmIsDestructive
        areButtonsInColumn
        confirmHandler={endAll}
        onClose={stopAsking}
      />
      <SessionModal session={openHash === undefined ? undefined : byHash[openHash]} onClose={closeSession} />
    </div>
  );
};

export default memo(withGlobal<OwnProps>(({ activeSessions }): StateProps => activeSessions)(ActiveSessions));
