/*
 * Registers, when it is imported, how each bundle is loaded and which actions have to wait for
 * one. Four bundles are listed directly, and the others come from ROOMS, which supplies both their
 * loaders and their actions. The second argument of setBundleSources chooses how a failure is
 * shown, depending on the bundle.
 */
import { type BundleModule, Bundles, setBundleSources, waitForBundle } from '../../../app/bundles';
import { translate } from '../../../app/localization';
import { addLateActions, getActions } from '../../../global';
import { mapObjectValues } from '../../../shared/collections';
import { CALL_ACTIONS } from './callActions';
import { ROOMS, type Room, type RoomModules } from './rooms';

declare module '../../../app/hooks/useBundleModule' {
  interface BundleModules extends RoomModules {
    [Bundles.Auth]: typeof import('./auth');
    [Bundles.Main]: typeof import('./main');
    [Bundles.Extra]: typeof import('./extra');
    [Bundles.Calls]: typeof import('./calls');
  }
}

setBundleSources(
  {
    // The imports are wrapped in functions, so nothing is fetched until a bundle is requested.
    [Bundles.Auth]: () => import('./auth'),
    [Bundles.Main]: () => import('./main'),
    [Bundles.Extra]: () => import('./extra'),
    [Bundles.Calls]: () => import('./calls'),
    ...mapObjectValues(ROOMS, makeRoomSource),
  },
  (bundle) => {
    // Notifications appear on the main screen.
    if (bundle === Bundles.Main || bundle === Bundles.Auth) window.showStartFailure?.();
    else getActions().showNotification({ message: translate("This can't run in your browser. Please, update it.") });
  },
);
// A room without actions registers an empty list. The bundle isn't requested here, but only when
// the callback runs.
for (const [name, { actions = [] }] of Object.entries<Room>(ROOMS)) addLateActions(actions, () => waitForBundle(name));

addLateActions(CALL_ACTIONS, () => waitForBundle(Bundles.Calls));

function makeRoomSource({ load }: Room) {
  return async () => {
    try {
      return (await load()) as BundleModule;
    } catch (error) {
      // The server may have removed the files of this version. If there is a newer one, the user is offered an update.
      getActions().checkAppVersion();
      // Thrown again so that the caller still sees the load as failed; the version check doesn't
      // replace that.
      throw error;
    }
  };
}
