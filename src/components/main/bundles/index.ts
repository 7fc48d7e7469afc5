import {
  addLoadListener,
  type BundleModule,
  Bundles,
  ensureBundleLoaded,
  getModuleFromBundle,
  setBundleSources,
  waitForBundle,
} from '../../../app/bundles';
import { makeBundleModuleHook } from '../../../framework';
import { addLateActions, getActions } from '../../../global';
import { mapObjectValues } from '../../../shared/collections';
import { ROOMS, type Room, type RoomComponents, type RoomModules } from './rooms';

/** What each bundle exports, and each room. */
export type BundleModules = RoomModules & {
  [Bundles.Auth]: typeof import('./auth');
  [Bundles.Main]: typeof import('./main');
  [Bundles.Extra]: typeof import('./extra') & RoomComponents;
  [Bundles.Calls]: typeof import('./calls');
};

setBundleSources({
  [Bundles.Auth]: () => import('./auth'),
  [Bundles.Main]: () => import('./main'),
  [Bundles.Extra]: () => import('./extra').then((extra) => ({ ...extra, ...extra.roomContainers })),
  [Bundles.Calls]: () => import('./calls'),
  ...mapObjectValues(ROOMS, makeRoomSource),
});
for (const [name, { actions = [] }] of Object.entries<Room>(ROOMS)) addLateActions(actions, () => waitForBundle(name));

function makeRoomSource({ load }: Room) {
  return async () => {
    try {
      return (await load()) as BundleModule;
    } catch (error) {
      // The server may hold only the files of a newer client, which the user is then offered.
      getActions().checkAppVersion();
      throw error;
    }
  };
}

/** Gives a component of a bundle or room once it is loaded, and has it loaded unless told to wait. */
export const useBundleModule = makeBundleModuleHook<BundleModules>({
  getModuleFromBundle: getModuleFromBundle as Parameters<
    typeof makeBundleModuleHook<BundleModules>
  >[0]['getModuleFromBundle'],
  ensureBundleLoaded,
  addLoadListener,
});
