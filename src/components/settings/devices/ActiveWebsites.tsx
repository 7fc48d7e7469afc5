/*
 * Lists the websites connected to the account and lets the user disconnect one or all of them. The
 * list comes from the global state as props, and nothing here loads it. A clicked row stores its
 * hash, from which the dialog's session is looked up on each render. When the list runs empty, the
 * screen closes itself.
 */
import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { GlobalState } from '../../../global/types';
import type { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import ListItem from '../../ui/lists/ListItem';
import WebSessionModal from './WebSessionModal';
import WebSessionRow from './WebSessionRow';
import './ActiveSessions.scss';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive' | 'onBack'>;
type StateProps = GlobalState['activeWebSessions'];

/** The websites on which the user has signed in with this account. */
const ActiveWebsites = ({ isActive, onBack, byHash, orderedHashes }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [openHash, setOpenHash] = useState<string>();
  const [isEndingAll, askToEndAll, stopAsking] = useBooleanState();

  // As a boolean, this changes only when the list becomes empty or stops being so, and the effect
  // below doesn't run for each removed website.
  const isEmpty = !orderedHashes.length;
  // Leaves the screen after the last website has been disconnected, or at once if it's opened with
  // an empty list. An inactive screen must not call `onBack`, because that would navigate away
  // from whatever is shown instead.
  useDeferredEffect(() => {
    if (isActive && isEmpty) onBack();
  }, [isActive, isEmpty]);

  // The prompt is closed first, without waiting for the result of the action.
  const endAll = useStableCallback(() => {
    stopAsking();
    getActions().terminateAllWebAuthorizations();
  });
  const closeSession = useStableCallback(() => setOpenHash(undefined));

  return (
    <div className="custom-scroll">
      <section>
        <ListItem icon="stop" destructive onClick={askToEndAll}>
          {translate('AuthSessions.LogOutApplications')}
        </ListItem>
        <p className="hint">{translate('ClearOtherWebSessionsHelp')}</p>
      </section>
      <section>
        <h4>{translate('WebSessionsTitle')}</h4>
        {orderedHashes.map((hash) => (
          <WebSessionRow key={hash} session={byHash[hash]} onOpen={setOpenHash} />
        ))}
      </section>
      <ConfirmPrompt
        isOpen={isEndingAll}
        title={translate('AuthSessions.LogOutApplications')}
        text={translate('AreYouSureWebSessions')}
        confirmLabel={translate('AuthSessions.LogOutApplications')}
        confirmIsDestructive
        areButtonsInColumn
        confirmHandler={endAll}
        onClose={stopAsking}
      />
      <WebSessionModal session={openHash === undefined ? undefined : byHash[openHash]} onClose={closeSession} />
    </div>
  );
};

export default memo(withGlobal<OwnProps>(({ activeWebSessions }): StateProps => activeWebSessions)(ActiveWebsites));
