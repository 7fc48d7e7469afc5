/**
 * Prints coloured lines to the console when their level is within one limit shared by the whole
 * module. The first logger made sets that limit unless setLevel came first; later loggers leave it
 * alone, while setLevel replaces it.
 */
export type LogLevel = 'error' | 'warn' | 'info' | 'debug';

/**
 * The order counts, since canSend compares positions: at 'warn' (1), 'info' (2) stays silent.
 */
const LEVELS: LogLevel[] = ['error', 'warn', 'info', 'debug'];

const COLOURS: Record<LogLevel, string> = {
  warn: 'color : #ff00ff',
  info: 'color : #ffff00',
  debug: 'color : #00ffff',
  error: 'color : #ff0000',
};

const MESSAGE_FORMAT = '[%t] [%l] - [%m]';

let currentLevel: LogLevel | undefined;

/** Writes to the console. All loggers share one level. */
export class Logger {
  constructor(level: LogLevel = 'debug') {
    currentLevel ??= level;
  }

  static setLevel(level: LogLevel) {
    currentLevel = level;
  }

  canSend(level: LogLevel): boolean {
    return currentLevel !== undefined && LEVELS.indexOf(level) <= LEVELS.indexOf(currentLevel);
  }

  warn(message: string) {
    this.#log('warn', message);
  }

  info(message: string) {
    this.#log('info', message);
  }

  debug(message: string) {
    this.#log('debug', message);
  }

  error(message: string) {
    this.#log('error', message);
  }

  format(message: string, level: LogLevel): string {
    const values: Record<string, string> = { t: new Date().toISOString(), l: level.toUpperCase(), m: message };
    // One pass with a function, so a %l or $& inside the message is not replaced in its turn.
    return MESSAGE_FORMAT.replace(/%([tlm])/g, (_, name: string) => values[name]);
  }

  #log(level: LogLevel, message: string) {
    if (this.canSend(level)) console.log(`%c${this.format(message, level)}`, COLOURS[level]);
  }
}
