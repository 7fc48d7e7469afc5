const CONSOLE_METHODS = ['log', 'error', 'warn', 'info', 'debug'] as const;
type ConsoleMethod = (typeof CONSOLE_METHODS)[number];

type Entry = { level: ConsoleMethod; args: unknown[]; date: Date };

const { log, error, warn, info, debug } = console;
const originalMethods = { log, error, warn, info, debug };

let entries: Entry[] = [];

/** Keeps what was logged for the user to pass on, and shows it in the console as usual. */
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
  return JSON.stringify(entries, (_key, value) => (typeof value === 'bigint' ? String(value) : value));
}
