import { sendToOrigin } from './origin';
import { CONSOLE_METHODS, type ConsoleMethod } from './pageCalls';

const BACKGROUND = '#111111DD';
const NAME_COLOR = '#E4D00A';
const TAG_COLORS = {
  INVOKE: '#49DBF5',
  BEACON: '#F549DB',
  RESPONSE: '#6887F7',
  CONNECTING: '#E4D00A',
  CONNECTED: '#26D907',
  'CONNECTING ERROR': '#D1191C',
  'INVOKE ERROR': '#D1191C',
  UPDATE: '#0DD151',
  'UNEXPECTED UPDATE': '#9C9C9C',
  'UNEXPECTED RESPONSE': '#D1191C',
} as const;

type LogTag = keyof typeof TAG_COLORS;

const LEVELS: Partial<Record<LogTag, ConsoleMethod>> = {
  'UNEXPECTED RESPONSE': 'error',
  'INVOKE ERROR': 'warn',
  'UNEXPECTED UPDATE': 'warn',
};

const savedConsoleMethods = Object.fromEntries(CONSOLE_METHODS.map((name) => [name, console[name]])) as Pick<
  Console,
  ConsoleMethod
>;

let isEnabled = false;

export function enableDebugLog() {
  isEnabled = true;
}

export function isDebugLogEnabled() {
  return isEnabled;
}

const style = (color: string) =>
  `color: ${color}; background: ${BACKGROUND}; padding: 0.25rem; border-radius: 0.25rem;`;

/**
 * Writes to the console of debug builds. Never pass secrets: the log may be
 * saved to a file that the user sends to others.
 */
export function logTagged(tag: LogTag, ...values: unknown[]) {
  if (!isEnabled) return;
  console[LEVELS[tag] ?? 'log'](`%cKordex%c${tag}`, style(NAME_COLOR), style(TAG_COLORS[tag]), ...values);
}

/** With `true`, sends the console output of this worker to the page, which collects it. */
export function toggleDebugMode(shouldSendToOrigin: boolean) {
  for (const level of CONSOLE_METHODS) {
    console[level] = shouldSendToOrigin
      ? (...args: unknown[]) => sendToOrigin({ type: 'debugLog', level, args: toPlainValues(args) })
      : savedConsoleMethods[level];
  }
}

function toPlainValue(_key: string, value: unknown) {
  return typeof value === 'bigint' || value instanceof Error ? String(value) : value;
}

function toPlainValues(args: unknown[]): unknown[] {
  return args.map((arg) => {
    try {
      const text = JSON.stringify(arg, toPlainValue);
      return text === undefined ? undefined : JSON.parse(text);
    } catch {
      // An object that refers to itself can't be written as JSON, so only its type is logged.
      return String(arg);
    }
  });
}
