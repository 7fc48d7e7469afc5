import { getGlobal, setGlobal } from '../../global';
import { replaceSettings } from '../../global/reducers';
import type { UserSettings } from '../../global/types';
import { selectKeys } from '../../shared/collections';
import { saveAtOnce } from './saveAtOnce';

/** For settings that are stored on the server, like `saveSettingsAtOnce`. */
export async function loadSettings(load: Promise<Partial<UserSettings> | false | undefined>) {
  const former = getGlobal().settings.byKey;
  const loaded = await load;
  if (!loaded) return;
  const global = getGlobal();
  setGlobal(replaceSettings(global, dropOutdated(loaded, former, global.settings.byKey)));
}

export function saveSettingsAtOnce(
  value: Partial<UserSettings>,
  save: () => Promise<Partial<UserSettings> | boolean | undefined>,
) {
  const names = Object.keys(value) as (keyof UserSettings)[];
  const { byKey } = getGlobal().settings;
  void saveAtOnce<Partial<UserSettings>>({
    topic: names.join(),
    // Includes settings that have no value yet. Otherwise, a rejected choice would stay.
    former: Object.fromEntries(names.map((name) => [name, byKey[name]])),
    value,
    show: (shown) => setGlobal(replaceSettings(getGlobal(), shown)),
    save,
  });
}

/** Removes loaded values that have been changed on this device since the request. */
export function dropOutdated<Values extends object>(loaded: Values, former: Partial<Values>, current: Partial<Values>) {
  const names = Object.keys(loaded) as (keyof Values)[];
  return selectKeys(
    loaded,
    names.filter((name) => current[name] === former[name]),
  );
}
