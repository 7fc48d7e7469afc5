const CONSOLE_METHODS = ['log', 'error', 'warn', 'info', 'debug'] as const;
type ConsoleMethod = (typeof CONSOLE_METHODS)[number];

type Entry = { level: ConsoleMethod; args: unknown[]; date: Date };

const { log, error, warn, info, debug } = console;
const originalMethods = { log, error, warn, info, debug };

let entries: Entry[] = [];

/** Shows the entry in the console, and keeps it for the log that the user can send to the developers. */
export function addDebugLog(level: ConsoleMethod, ...args: unknown[]) {
  entries.push({ level, args, date: new Date() });
  originalMethods[level](...args);
}

export function startDebugLogCapture() {
  entries = [];
  for (const level of CONSOLE_METHODS) console[level] = (...args) => addDebugLog(level, ...args);
}

export function stopDebugLogCapture() {
  Object.assign(console, originalMethods);
  entries = [];
}

export function getDebugLogs() {
  return `[${entries.map(describeEntry).join()}]`;
}

function describeEntry(entry: Entry) {
  try {
    return JSON.stringify(entry, describeValue);
  } catch {
    // Some objects have circular references.
    return JSON.stringify({ ...entry, args: entry.args.map(String) });
  }
}

function describeValue(_key: string, value: unknown) {
  if (typeof value === 'bigint') return String(value);
  return value instanceof Error ? (value.stack ?? value.message) : value;
}
