import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { IS_DEBUG } from '../../../shared/constants';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    checkAppVersion: undefined;
    setIsElectronUpdateAvailable: boolean;
  }
}

const APP_VERSION_PATTERN = /^\d+\.\d+(\.\d+)?$/;

addActionHandler('checkAppVersion', async () => {
  try {
    // The time in the address prevents answers from a cache.
    const response = await fetch(`version.txt?${Date.now()}`);
    const version = (await response.text()).trim();
    if (!APP_VERSION_PATTERN.test(version)) return;
    // Any other version counts as an update, even an older one, because a release can be withdrawn.
    setGlobal({ ...getGlobal(), isAppUpdateAvailable: version !== __APP_VERSION__ });
  } catch (error) {
    if (IS_DEBUG) console.error('[checkAppVersion failed] ', error);
  }
});

addActionHandler('setIsElectronUpdateAvailable', (global, _actions, isElectronUpdateAvailable) => ({
  ...global,
  isElectronUpdateAvailable,
}));
