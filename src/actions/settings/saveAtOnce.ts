import { getGlobal, setGlobal } from '../../global';
import { replaceSettings } from '../../global/reducers';
import type { UserSettings } from '../../global/types';
import { showUnexplainedRefusal } from '../chats/showRefusal';

/** Choices that are on their way to the server, by what they are about. */
const pending = new Map<string, { confirmed: unknown; callsCount: number }>();

/**
 * Shows a choice before the server has agreed to it. If it refuses, what it has agreed to last comes back, unless a later
 * choice is still on its way.
 */
export async function saveAtOnce<Value>({
  topic,
  former,
  value,
  show,
  save,
}: {
  topic: string;
  former: Value;
  value: Value;
  show: (value: Value) => void;
  /** Gives what the server has now, or just whether it agrees. */
  save: () => Promise<NoInfer<Value> | boolean | undefined>;
}) {
  const choice = pending.get(topic) ?? { confirmed: former, callsCount: 0 };
  pending.set(topic, choice);
  choice.callsCount++;
  show(value);

  const answer = await save();
  if (answer) choice.confirmed = answer === true ? value : answer;
  choice.callsCount--;
  if (!answer) showUnexplainedRefusal();
  if (choice.callsCount) return;

  pending.delete(topic);
  show(choice.confirmed as Value);
}

/** The same for settings that the account keeps on the server. */
export function saveSettingsAtOnce(
  value: Partial<UserSettings>,
  save: () => Promise<Partial<UserSettings> | boolean | undefined>,
) {
  const names = Object.keys(value) as (keyof UserSettings)[];
  const { byKey } = getGlobal().settings;
  void saveAtOnce<Partial<UserSettings>>({
    topic: names.join(),
    // Also those that are not known yet: else a refused choice would stay.
    former: Object.fromEntries(names.map((name) => [name, byKey[name]])),
    value,
    show: (shown) => setGlobal(replaceSettings(getGlobal(), shown)),
    save,
  });
}
