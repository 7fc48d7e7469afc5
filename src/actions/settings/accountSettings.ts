import { getGlobal, setGlobal } from '../../global';
import { replaceSettings } from '../../global/reducers';
import type { UserSettings } from '../../global/types';
import { saveAtOnce } from '../saveAtOnce';
import { takeAnswer } from '../takeAnswer';

/** For settings that are stored on the server, like `saveSettingsAtOnce`. */
export async function loadSettings(load: Promise<Partial<UserSettings> | false | undefined>) {
  await takeAnswer(load, replaceSettings);
}

export function saveSettingsAtOnce(
  value: Partial<UserSettings>,
  save: () => Promise<Partial<UserSettings> | boolean | undefined>,
  load: () => void,
) {
  const names = Object.keys(value) as (keyof UserSettings)[];
  void saveAtOnce<Partial<UserSettings>>({
    topic: names.join(),
    value,
    // Includes settings that have no value yet. Otherwise, a rejected choice would stay.
    read: () => Object.fromEntries(names.map((name) => [name, getGlobal().settings.byKey[name]])),
    show: (shown) => setGlobal(replaceSettings(getGlobal(), shown)),
    save,
    load,
  });
}
