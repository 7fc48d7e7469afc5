/*
 * Brings a stored `GlobalState` up to date by changing the object it is given. Gaps are filled
 * from the initial state first. Values in older forms are then rewritten, and the performance
 * setting is derived from `settings.byKey`, which the first step has put in place.
 */
import { isRecord } from '../../shared/collections';
import { ANIMATION_LEVEL_MED, ANIMATION_LEVEL_MIN, DEFAULT_LIMITS } from '../../shared/constants';
import type { AppReaction } from '../../shared/types';
import { PERFORMANCE_PRESET_MEDIUM, PERFORMANCE_PRESET_MIN } from '../initialState';
import type { GlobalState } from '../types';

/** Fields that earlier versions stored in another form. */
type OldCopy = {
  settings?: { performance?: unknown };
  appConfig?: { limits?: unknown; peerColors?: unknown; darkPeerColors?: unknown };
  config?: { defaultReaction?: AppReaction | string };
  availableReactions?: { reaction: AppReaction | string }[];
};

/** Changes a copy that an earlier version has stored to the present format, in place. */
export function migrateCachedGlobal(cached: GlobalState, initial: GlobalState) {
  // Has to be read before `completeFields`, which fills in `performance` and so hides that it was
  // missing.
  const isOlderThanPerformance = !(cached as OldCopy).settings?.performance;
  completeFields(cached, initial);

  // An error in here is only logged, so the caller goes on with the completed fields even if some
  // old ones stay unconverted.
  try {
    if (isOlderThanPerformance) cached.settings.performance = readPerformance(cached);
    convertOldFields(cached as OldCopy);
  } catch (error) {
    console.error('[cache]', error);
  }
}

function readPerformance({ settings: { byKey, performance } }: GlobalState) {
  if (byKey.animationLevel === ANIMATION_LEVEL_MIN) return PERFORMANCE_PRESET_MIN;
  return byKey.animationLevel === ANIMATION_LEVEL_MED ? PERFORMANCE_PRESET_MEDIUM : performance;
}

function convertOldFields({ appConfig, config, availableReactions }: OldCopy) {
  if (appConfig) {
    appConfig.limits ??= DEFAULT_LIMITS;
    delete appConfig.peerColors;
    delete appConfig.darkPeerColors;
  }
  // For example, '👍' becomes `{ emoticon: '👍' }`. Objects are left alone, so a second run changes
  // nothing.
  if (typeof config?.defaultReaction === 'string') config.defaultReaction = { emoticon: config.defaultReaction };
  for (const entry of availableReactions ?? []) {
    if (typeof entry.reaction === 'string') entry.reaction = { emoticon: entry.reaction };
  }
}

/** Adds missing fields from the initial value, and resets fields of a wrong type. Includes nested records. */
function completeFields(cached: object, initial: object) {
  const target = cached as Record<string, unknown>;
  for (const [field, initialValue] of Object.entries(initial)) {
    const value = target[field];
    if (isRecord(initialValue)) {
      // A missing record starts as a new object, not as the one in `initial`, so later changes to
      // it don't reach the initial state.
      target[field] = isRecord(value) ? value : {};
      completeFields(target[field] as object, initialValue);
    } else if (typeof value !== typeof initialValue || Array.isArray(value) !== Array.isArray(initialValue)) {
      target[field] = initialValue;
    }
  }
}
