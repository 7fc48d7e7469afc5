import { Bundles, loadBundle } from '../../app/bundles';
import { loadInterfaceFonts } from '../../app/theme/interfaceFonts';
import monkeyUrl from '../../assets/pictures/monkey.png';
import { loadImageElement } from '../../framework';

let hasStarted = false;

/** Loads the next screens while the user is typing the number. */
export function preloadNextScreens() {
  if (hasStarted) return;
  hasStarted = true;
  // Files that fail to load here are requested again by the next screen.
  void Promise.allSettled([loadInterfaceFonts(), loadImageElement(monkeyUrl), loadBundle(Bundles.Auth)]);
}
