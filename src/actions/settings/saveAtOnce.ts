import { tellIfRefused } from '../chats/showRefusal';

type Choice = { confirmed: unknown; callsCount: number };

/** Choices that are on their way to the server, by what they are about. */
const pending = new Map<string, Choice>();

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

  const answer = await tellIfRefused(save());
  if (answer) choice.confirmed = answer === true ? value : answer;
  choice.callsCount--;
  if (choice.callsCount) return;

  pending.delete(topic);
  show(choice.confirmed as Value);
}
