/*
 * Chooses between the sign-in page and the main page and fades from one to the other. Each page
 * comes from its own bundle, and nothing is drawn in its place until the module is there.
 */
import { Bundles } from '../app/bundles';
import { hasStoredSession } from '../app/session/sessionStorage';
import Vexel from '../framework';
import { withGlobal } from '../global';
import type { GlobalState } from '../global/types';
import { useBundleModule } from './bundles';
import Transition from './ui/Transition';

enum AppPage {
  Auth = 0,
  Main = 1,
}

type StateProps = Pick<GlobalState, 'authState'>;

const App = ({ authState }: StateProps) => {
  const page = choosePage(authState);
  // The last argument is true for the page that isn't shown, so its bundle isn't requested for it.
  const Auth = useBundleModule(Bundles.Auth, 'Auth', page !== AppPage.Auth);
  const Main = useBundleModule(Bundles.Main, 'Main', page !== AppPage.Main);

  function renderPage() {
    if (page === AppPage.Auth) return Auth && <Auth />;
    return Main && <Main />;
  }

  return (
    <Transition name="fade" activeKey={page} shouldCleanup renderCount={2} className="full-height">
      {renderPage()}
    </Transition>
  );
};

/**
 * Until the state of the authorization is known, a stored session decides. This way, a signed-in
 * user doesn't see the sign-in page first.
 */
function choosePage(authState: GlobalState['authState']) {
  if (authState) return authState === 'authorizationStateReady' ? AppPage.Main : AppPage.Auth;
  return hasStoredSession(true) ? AppPage.Main : AppPage.Auth;
}

export default withGlobal(({ authState }): StateProps => ({ authState }))(App);
