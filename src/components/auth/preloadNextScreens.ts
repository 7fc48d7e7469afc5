import { Bundles, loadBundle } from '../../app/bundles';
import { loadInterfaceFonts } from '../../app/page/interfaceFonts';
import monkeyUrl from '../../assets/pictures/monkey.png';
import { loadImageElement } from '../../framework';

let hasStarted = false;

/** While somebody still types the number, the screens that come after it can arrive. */
export function preloadNextScreens() {
  if (hasStarted) return;
  hasStarted = true;
  // What fails here is asked for again where it is needed.
  void Promise.allSettled([loadInterfaceFonts(), loadImageElement(monkeyUrl), loadBundle(Bundles.Auth)]);
}
