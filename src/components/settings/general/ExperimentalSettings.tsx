/*
 * Shows switches for experimental user settings, a button for confetti and one that downloads the
 * debug log. The switch values come from the global state through withGlobal and go back through
 * setSettingOption, so the component keeps no copy of them. The checkbox for automatic updates
 * works differently: its value belongs to the desktop host, is reached through useHostSetting, and
 * appears only if the page has a desktop bridge.
 */
import { getDebugLogs } from '../../../app/errors/debugLog';
import { downloadQueue } from '../../../app/media/downloadQueue';
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectIsSendingFiles } from '../../../global/selectors';
import type { UserSettings } from '../../../global/types';
import ScreenIntro from '../../common/screens/ScreenIntro';
import Checkbox from '../../ui/choices/Checkbox';
import ListItem from '../../ui/lists/ListItem';
import { useHostSetting } from './useHostSetting';

/**
 * Types both the props and the names that renderSwitch accepts. A name added here must also be
 * returned by the selector at the end, or the code doesn't compile.
 */
type Switches = Pick<
  UserSettings,
  | 'shouldShowLoginCodeInChatList'
  | 'shouldAllowHttpTransport'
  | 'shouldForceHttpTransport'
  | 'shouldCollectDebugLogs'
  | 'shouldDebugExportedSenders'
>;
type StateProps = Switches & { isSendingFiles: boolean };

const DEBUG_LOG_FILE_NAME = 'pv-log.json';

/** Settings for trying out features and for finding errors. */
const ExperimentalSettings = ({ isSendingFiles, ...settings }: StateProps) => {
  const translate = useTranslateFunction();
  const { desktopBridge } = window;
  // As a hook, this has to run on each render, so it can't move into the condition on
  // desktopBridge below. In a browser both arguments are undefined.
  const [isAutoUpdateEnabled, setIsAutoUpdateEnabled] = useHostSetting(
    desktopBridge?.getIsAutoUpdateEnabled,
    desktopBridge?.setIsAutoUpdateEnabled,
  );

  // An unset value counts as off. The computed key writes one setting at a time: ticking the log
  // switch sends { shouldCollectDebugLogs: true }. Disabling a switch doesn't change its value
  // here, so the one that forces HTTP can be ticked and disabled at once.
  function renderSwitch(name: keyof Switches, label: string, disabled?: boolean) {
    return (
      <Checkbox
        label={translate(label)}
        checked={Boolean(settings[name])}
        disabled={disabled}
        onCheck={(isOn) => getActions().setSettingOption({ [name]: isOn })}
      />
    );
  }

  return (
    <div className="custom-scroll">
      <section>
        <ScreenIntro animation="Experimental" isBig>
          <p>{translate('lng_settings_experimental_about')}</p>
        </ScreenIntro>
      </section>
      <section>
        <ListItem icon="animations" onClick={() => getActions().requestConfetti()}>
          <bdi>{translate('Launch some confetti!')}</bdi>
        </ListItem>
        {renderSwitch('shouldShowLoginCodeInChatList', 'Show login code in chat list')}
        {renderSwitch('shouldAllowHttpTransport', 'Allow HTTP Transport')}
        {renderSwitch('shouldForceHttpTransport', 'Force HTTP Transport', !settings.shouldAllowHttpTransport)}
        {renderSwitch('shouldCollectDebugLogs', 'DebugMenuEnableLogs')}
        {renderSwitch('shouldDebugExportedSenders', 'Enable exported senders debug')}
        {desktopBridge && (
          <Checkbox
            label={translate('Enable autoupdates')}
            subLabel={isSendingFiles ? translate('Once your files are sent') : undefined}
            checked={isAutoUpdateEnabled}
            disabled={isSendingFiles}
            onCheck={setIsAutoUpdateEnabled}
          />
        )}
        <ListItem icon="bug" onClick={saveDebugLog}>
          {translate('Download log')}
        </ListItem>
      </section>
    </div>
  );
};

/**
 * The log is read at the moment of the click, so the file holds what was collected up to then.
 */
function saveDebugLog() {
  const url = URL.createObjectURL(new File([getDebugLogs()], DEBUG_LOG_FILE_NAME, { type: 'text/plain' }));
  downloadQueue(url, DEBUG_LOG_FILE_NAME);
}

export default memo(
  withGlobal((global): StateProps => {
    const { byKey } = global.settings;
    const { shouldShowLoginCodeInChatList, shouldAllowHttpTransport, shouldForceHttpTransport } = byKey;
    const { shouldCollectDebugLogs, shouldDebugExportedSenders } = byKey;
    return {
      shouldShowLoginCodeInChatList,
      shouldAllowHttpTransport,
      shouldForceHttpTransport,
      shouldCollectDebugLogs,
      shouldDebugExportedSenders,
      // Changing automatic updates loads another copy of the client, which would stop files that are being sent.
      isSendingFiles: selectIsSendingFiles(global),
    };
  })(ExperimentalSettings),
);
