import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { WindowState } from './WindowStateKeeper';

type SettingValues = {
  'window-state'?: WindowState;
  autoUpdate?: boolean;
  /** The hosted client has been open before. */
  isSiteKnown?: boolean;
  trayIcon?: boolean;
};

export type Settings = ReturnType<typeof openSettings>;

const FILE_NAME = 'config.json';

/** Opens the settings that the host keeps between two starts. */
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
        // This can happen when the disk is full. The settings stay valid until the application quits.
        console.error(`The settings can't be written to ${path}:`, error);
      }
    },
  };
}

/** Writes a new file and then replaces the old one. If the computer stops in between, the old settings remain. */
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
