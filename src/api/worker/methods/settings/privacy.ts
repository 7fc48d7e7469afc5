/*
 * Reads and changes privacy rules, the setting for sensitive content and the global privacy
 * settings. For the rules and the global settings, reading and writing share one converter, so a
 * change returns what the server has stored in the same form as a later read. A failed request
 * gives `undefined`, which must not be mistaken for a setting that is off.
 */
import type { AppInputPrivacyRules, AppPrivacyKey } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toInputPrivacyKey, toInputPrivacyRules } from '../../builders/input/inputPrivacy';
import { toAppPrivacyRules } from '../../builders/privacy';
import { invokeRequest } from '../../client';
import { takePeers } from '../answeredPeers';

export async function fetchPrivacySettings(privacyKey: AppPrivacyKey) {
  return takeRules(await invokeRequest(new Api.account.GetPrivacy({ key: toInputPrivacyKey(privacyKey) })));
}

export async function setPrivacySettings(privacyKey: AppPrivacyKey, rules: AppInputPrivacyRules) {
  const request = new Api.account.SetPrivacy({
    key: toInputPrivacyKey(privacyKey),
    rules: toInputPrivacyRules(rules),
  });
  // The result is built from the server's answer and not from the given rules, so the caller
  // should use it as the new state.
  return takeRules(await invokeRequest(request));
}

function takeRules(answer: Api.account.PrivacyRules | undefined) {
  if (!answer) return undefined;
  // The rules only have the ids of groups. Their kind is found in the stored chats, so these are stored first.
  const peers = takePeers(answer);
  // The peers are returned next to the rules, so the caller can show the people and groups that
  // the rules name.
  return { ...peers, rules: toAppPrivacyRules(answer.rules) };
}

export async function fetchContentSettings() {
  const answer = await invokeRequest(new Api.account.GetContentSettings());
  // The server leaves out flags that are off, so `Boolean` turns a missing one into `false`.
  return (
    answer && {
      isSensitiveEnabled: Boolean(answer.sensitiveEnabled),
      canChangeSensitive: Boolean(answer.sensitiveCanChange),
    }
  );
}

/**
 * Unlike the other setters here, this one returns the bare result of the request and no new
 * settings.
 */
export function updateContentSettings(isEnabled: boolean) {
  return invokeRequest(new Api.account.SetContentSettings({ sensitiveEnabled: isEnabled }));
}

export async function fetchGlobalPrivacySettings() {
  return toGlobalSettings(await invokeRequest(new Api.account.GetGlobalPrivacySettings()));
}

export async function updateGlobalPrivacySettings({
  shouldArchiveAndMuteNewNonContact,
}: {
  shouldArchiveAndMuteNewNonContact: boolean;
}) {
  const settings = new Api.GlobalPrivacySettings({
    archiveAndMuteNewNoncontactPeers: shouldArchiveAndMuteNewNonContact,
  });
  return toGlobalSettings(await invokeRequest(new Api.account.SetGlobalPrivacySettings({ settings })));
}

/**
 * A missing flag becomes `false`, but missing settings stay `undefined`, so a failure can be told
 * from a switch that is off.
 */
function toGlobalSettings(settings: Api.GlobalPrivacySettings | undefined) {
  return settings && { shouldArchiveAndMuteNewNonContact: Boolean(settings.archiveAndMuteNewNoncontactPeers) };
}
