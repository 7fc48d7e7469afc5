/*
 * Reads the user's settings and turns privacy rules into the form that a request takes. The simple
 * selectors return parts of the state as they are, and those for single effects share one lookup
 * by flag. Building the rules also needs the records of users and chats, and it creates new lists
 * on each call.
 */
import { isUserId } from '../../shared/peerIds';
import type { AppInputPrivacyRules, AppPrivacyVisibility } from '../../shared/types';
import type { GlobalState, PerformanceSettings } from '../types';
import { selectChat } from './chats';
import { selectUser } from './users';

export function selectSettings(global: GlobalState) {
  return global.settings.byKey;
}

export function selectNotifyExceptions(global: GlobalState) {
  return global.settings.notifyExceptions;
}

export function selectTheme(global: GlobalState) {
  return global.settings.byKey.theme;
}

export function selectPerformanceSettings(global: GlobalState) {
  return global.settings.performance;
}

/**
 * The flag is limited to the keys of PerformanceSettings, so a misspelled name in one of the
 * selectors below fails to compile.
 */
export function selectPerformanceSetting(global: GlobalState, flag: keyof PerformanceSettings) {
  return global.settings.performance[flag];
}

export function selectCanPlayAnimatedEmojis(global: GlobalState) {
  return selectPerformanceSetting(global, 'animatedEmoji');
}

export function selectIsPageTransitionEnabled(global: GlobalState) {
  return selectPerformanceSetting(global, 'pageTransitions');
}

export function selectIsContextMenuBlurEnabled(global: GlobalState) {
  return selectPerformanceSetting(global, 'contextMenuBlur');
}

export function selectShouldLoopStickers(global: GlobalState) {
  return selectPerformanceSetting(global, 'loopAnimatedStickers');
}

export function selectCanUseCacheApi({ authRememberMe, isCacheApiSupported }: GlobalState) {
  // Both conditions have to hold; Boolean turns a missing value into false.
  return Boolean(authRememberMe && isCacheApiSupported);
}

/** Replaces ids by the records that the request needs. Peers without a record are given by their id. */
export function buildApiPrivacyRules(
  global: GlobalState,
  rules: {
    visibility: AppPrivacyVisibility;
    isUnspecified?: boolean;
    /**
     * Ids of users and chats are mixed in both lists and are told apart by isUserId.
     */
    allowedIds: readonly string[];
    blockedIds: readonly string[];
  },
): AppInputPrivacyRules {
  const { visibility, isUnspecified, allowedIds, blockedIds } = rules;
  // An id without a record is kept as a bare id. If it were dropped, the rule would silently lose
  // an exception.
  const readUsers = (ids: readonly string[]) => ids.filter(isUserId).map((id) => selectUser(global, id) ?? { id });
  const readChats = (ids: readonly string[]) =>
    ids.filter((id) => !isUserId(id)).map((id) => selectChat(global, id) ?? { id });

  // An id ends up in exactly one list of its pair: the user 3 in allowedUsers, a group in
  // allowedChats. The order within each kind is kept.
  return {
    visibility,
    isUnspecified,
    allowedUsers: readUsers(allowedIds),
    allowedChats: readChats(allowedIds),
    blockedUsers: readUsers(blockedIds),
    blockedChats: readChats(blockedIds),
  };
}
