import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { channelKey, chatKey } from '../../world/peers';
import { type PrivacyTopic, privacyRulesOf } from '../../world/privacy';
import { userOf } from '../inputs';
import type { Call, On } from '../registry';
import { acquaintances, sightChanged } from '../users/people';

const INPUT_PRIVACY_KEY = 'InputPrivacyKey';

/** Privacy rules, and whether the user wants to see sensitive content. */
export function addPrivacyMethods(on: On): void {
  on(Api.account.GetContentSettings, (_request, call) => {
    const { showsSensitive } = call.world.account(call.userId);
    return new Api.account.ContentSettings({ sensitiveEnabled: showsSensitive, sensitiveCanChange: true });
  });

  on(Api.account.SetContentSettings, ({ sensitiveEnabled }, call) =>
    change(call, { showsSensitive: Boolean(sensitiveEnabled) }),
  );

  on(Api.account.GetGlobalPrivacySettings, (_request, call) => {
    const { archivesNewChats } = call.world.account(call.userId);
    return new Api.GlobalPrivacySettings({ archiveAndMuteNewNoncontactPeers: archivesNewChats });
  });

  on(Api.account.SetGlobalPrivacySettings, ({ settings }, call) => {
    change(call, { archivesNewChats: Boolean(settings.archiveAndMuteNewNoncontactPeers) });
    return settings;
  });

  on(Api.account.GetPrivacy, ({ key }, call) => answerRules(call, topicOf(key)));

  on(Api.account.SetPrivacy, ({ key, rules }, call) => {
    const { world, news, userId } = call;
    const topic = topicOf(key);
    world.account(userId).privacy.set(
      topic,
      rules.map((rule) => storedRule(call, rule)),
    );
    world.accounts.changed(userId);
    const answer = answerRules(call, topic);
    news.tell(userId, new Api.UpdatePrivacy({ key: new Api[`PrivacyKey${topic}`](), rules: answer.rules }));
    sightChanged(call, acquaintances(world, userId));
    return answer;
  });
}

export function change(call: Call, values: Partial<ReturnType<Call['world']['account']>>): true {
  Object.assign(call.world.account(call.userId), values);
  call.world.accounts.changed(call.userId);
  return true;
}

function topicOf(key: Api.TypeInputPrivacyKey): PrivacyTopic {
  return key.className.slice(INPUT_PRIVACY_KEY.length) as PrivacyTopic;
}

function answerRules(call: Call, topic: PrivacyTopic): Api.account.PrivacyRules {
  const rules = privacyRulesOf(call.world, call.userId, topic);
  const chats = rules.flatMap((rule) => ('chats' in rule ? rule.chats : []));
  const keys = chats.flatMap((id) => [chatKey(id), channelKey(id)]);
  return new Api.account.PrivacyRules({ rules, ...withPeers(call.world, call.userId, rules, keys) });
}

export function storedRule(call: Call, rule: Api.TypeInputPrivacyRule): Api.TypePrivacyRule {
  const ids = 'users' in rule ? rule.users.map((input) => userOf(call, input).id) : [];
  if (rule instanceof Api.InputPrivacyValueAllowUsers) return new Api.PrivacyValueAllowUsers({ users: ids });
  if (rule instanceof Api.InputPrivacyValueDisallowUsers) return new Api.PrivacyValueDisallowUsers({ users: ids });
  if (rule instanceof Api.InputPrivacyValueAllowChatParticipants) {
    return new Api.PrivacyValueAllowChatParticipants({ chats: rule.chats });
  }
  if (rule instanceof Api.InputPrivacyValueDisallowChatParticipants) {
    return new Api.PrivacyValueDisallowChatParticipants({ chats: rule.chats });
  }
  if (rule instanceof Api.InputPrivacyValueAllowContacts) return new Api.PrivacyValueAllowContacts();
  if (rule instanceof Api.InputPrivacyValueDisallowContacts) return new Api.PrivacyValueDisallowContacts();
  if (rule instanceof Api.InputPrivacyValueAllowCloseFriends) return new Api.PrivacyValueAllowCloseFriends();
  return rule instanceof Api.InputPrivacyValueAllowAll
    ? new Api.PrivacyValueAllowAll()
    : new Api.PrivacyValueDisallowAll();
}
