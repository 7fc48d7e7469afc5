import { valuesDeepEqual } from '../shared/equality';

type Choice = {
  /** What the page shows, unless another device has changed it in the meantime. */
  shown?: unknown;
  confirmed: unknown;
  /** How many times the user has pressed, and which of these the server has accepted last. */
  pressCount: number;
  acceptedPress: number;
  callsCount: number;
  isChangedElsewhere?: boolean;
};

/** Changes that are being saved, by their topic. */
const pending = new Map<string, Choice>();

/**
 * Shows a change before the server has confirmed it. The last press wins, in whatever order the answers arrive. If the
 * server rejects it, or another device makes a change at the same time, the value is loaded again.
 */
export async function saveAtOnce<Value>({
  topic,
  value,
  read,
  show,
  save,
  load,
}: {
  topic: string;
  value: Value;
  /** Returns what the page shows now. */
  read: () => NoInfer<Value> | undefined;
  show: (value: Value) => void;
  /** Returns the value that the server has now, or only whether it has accepted the change. */
  save: () => Promise<NoInfer<Value> | boolean | undefined>;
  load: () => void;
}) {
  const choice = pending.get(topic) ?? { confirmed: read(), pressCount: 0, acceptedPress: 0, callsCount: 0 };
  const noteOtherDevices = () => {
    if (choice.callsCount && !valuesDeepEqual(read(), choice.shown)) choice.isChangedElsewhere = true;
  };
  noteOtherDevices();
  pending.set(topic, choice);
  choice.callsCount++;
  const press = ++choice.pressCount;
  choice.shown = value;
  show(value);

  const answer = await save();
  if (answer && press > choice.acceptedPress) {
    choice.acceptedPress = press;
    choice.confirmed = answer === true ? value : answer;
  }
  noteOtherDevices();
  choice.callsCount--;
  if (choice.callsCount) return;

  pending.delete(topic);
  if (!choice.isChangedElsewhere) show(choice.confirmed as Value);
  if (choice.isChangedElsewhere || choice.acceptedPress < choice.pressCount) load();
}
