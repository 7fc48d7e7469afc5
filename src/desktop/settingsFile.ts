import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { WindowState } from './WindowStateKeeper';

type SettingValues = { 'window-state'?: WindowState; autoUpdate?: boolean; trayIcon?: boolean };

export type Settings = ReturnType<typeof openSettings>;

const FILE_NAME = 'config.json';

/** What the host remembers between two runs. */
export function openSettings(folder: string) {
  const path = join(folder, FILE_NAME);
  const isFirstRun = !existsSync(path);
  let values = isFirstRun ? {} : readValues(path);

  return {
    isFirstRun,
    get: <Key extends keyof SettingValues>(key: Key): SettingValues[Key] => values[key],
    set<Key extends keyof SettingValues>(key: Key, value: SettingValues[Key]) {
      values = { ...values, [key]: value };
      try {
        writeValues(path, values);
      } catch (error) {
        // On a full disk the next run begins with what was written last. This one goes on.
        console.error(`The settings can't be written to ${path}:`, error);
      }
    },
  };
}

/** A file that is half written when the machine stops would take everything with it. */
function writeValues(path: string, values: SettingValues) {
  mkdirSync(dirname(path), { recursive: true, mode: 0o700 });
  const draft = `${path}.new`;
  writeFileSync(draft, `${JSON.stringify(values, undefined, 2)}\n`);
  renameSync(draft, path);
}

function readValues(path: string): SettingValues {
  try {
    const values: unknown = JSON.parse(readFileSync(path, 'utf8'));
    return values && typeof values === 'object' && !Array.isArray(values) ? values : {};
  } catch (error) {
    console.error(`The settings in ${path} can't be read, and begin anew:`, error);
    return {};
  }
}
