/*
 * Offers an update of the web app or the desktop app and starts it on click. The click either
 * opens the download page or passes renew to reloadWhenFree. If that declines for now, a
 * notification tells the user that the update is waiting.
 */
import { reloadWhenFree } from '../../app/page/newRelease';
import Vexel, {
  memo,
  useOpenCloseTransition,
  usePromiseResult,
  useStableCallback,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import { joinClassNames } from '../../shared/classNames';
import { WEB_APP_URL } from '../../shared/constants';
import Button from '../ui/Button';
import './UpdateButton.scss';

const APP_DOWNLOAD_URL = `${WEB_APP_URL}/get`;

type StateProps = { isAppUpdateAvailable: boolean; isElectronUpdateAvailable: boolean };

/** Appears when a newer version of the client has been published. */
const UpdateButton = ({ isAppUpdateAvailable, isElectronUpdateAvailable }: StateProps) => {
  const translate = useTranslateFunction();
  // Keeps the button rendered until its closing transition has ended, so it isn't removed
  // abruptly.
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(
    isAppUpdateAvailable || isElectronUpdateAvailable,
  );
  const { desktopBridge } = window;
  // In a browser there is no bridge, so the optional call gives undefined and the result plays no
  // part.
  const { result: isAutoUpdateEnabled } = usePromiseResult(async () => desktopBridge?.getIsAutoUpdateEnabled(), []);

  // The desktop app installs an update if there is one for the app itself. If only the web part is
  // newer, reloading the page is enough, as in a browser.
  const renew = () => {
    if (desktopBridge && isElectronUpdateAvailable) void desktopBridge.installUpdate();
    else window.location.reload();
  };

  const update = useStableCallback(() => {
    if (desktopBridge && !isAutoUpdateEnabled) window.open(APP_DOWNLOAD_URL, '_blank', 'noopener');
    else if (!reloadWhenFree(renew)) getActions().showNotification({ message: translate('UpdateWaits') });
  });

  if (!shouldRender) return undefined;
  return (
    <Button pill className={joinClassNames('btn-update', transitionClassNames)} onClick={update}>
      {translate('lng_update_parlevox')}
    </Button>
  );
};

export default memo(
  withGlobal(
    ({ isAppUpdateAvailable, isElectronUpdateAvailable }): StateProps => ({
      isAppUpdateAvailable,
      isElectronUpdateAvailable,
    }),
  )(UpdateButton),
);
