import type { ApiMediaFormat } from '../shared/constants';
import type { NoneToVoid } from '../shared/schedulers';
import type { TranslateFunction } from '../shared/translateFunction';

/** What the hooks need from the app. The app sets these functions before its first render. */
export type FrameworkServices = {
  getTranslateFunction: () => TranslateFunction;
  /** Returns a function that removes the listener. */
  addLangChangeListener: (callback: NoneToVoid) => NoneToVoid;
  getMediaFromMemory: (mediaHash: string) => string | undefined;
  /** Settles when the media is in memory. */
  fetchMedia: (mediaHash: string, format: ApiMediaFormat) => Promise<unknown>;
  /** Keeps the media in memory until the returned function is called. */
  holdMedia: (mediaHash: string) => NoneToVoid | undefined;
  arePageTransitionsEnabled: () => boolean;
  /** Called before a swipe of the operating system leads back, since the system animates that itself. */
  disableHistoryAnimations: NoneToVoid;
};

/** These defaults do for components that are shown without the app, as in tests. */
export const services: FrameworkServices = {
  getTranslateFunction: () => translateToKey,
  addLangChangeListener: () => () => {},
  getMediaFromMemory: () => undefined,
  fetchMedia: () => Promise.reject(new Error('The page has no media loader yet')),
  holdMedia: () => undefined,
  arePageTransitionsEnabled: () => true,
  disableHistoryAnimations: () => {},
};

const translateToKey: TranslateFunction = (key) => key;

export function configureFramework(appServices: Partial<FrameworkServices>) {
  Object.assign(services, appServices);
}
