type Choice = { confirmed: unknown; callsCount: number };

/** Changes that are being saved, by their topic. */
const pending = new Map<string, Choice>();

/**
 * Shows a change before the server has confirmed it. If the server rejects it,
 * the last confirmed value returns, unless a later change is still being saved.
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
  /** Returns the value that the server has now, or only whether it has accepted the change. */
  save: () => Promise<NoInfer<Value> | boolean | undefined>;
}) {
  const choice = pending.get(topic) ?? { confirmed: former, callsCount: 0 };
  pending.set(topic, choice);
  choice.callsCount++;
  show(value);

  const answer = await save();
  if (answer) choice.confirmed = answer === true ? value : answer;
  choice.callsCount--;
  if (choice.callsCount) return;

  pending.delete(topic);
  show(choice.confirmed as Value);
}
