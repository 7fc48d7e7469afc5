import Vexel, { useTranslateFunction } from '../../framework';
import { getActions } from '../../global';
import { joinClassNames } from '../../shared/classNames';
import { getColorBrightness, hexToRgb } from '../../shared/colors';
import type { AppUser, IconName } from '../../shared/types';
import { renderText } from '../common/helpers/renderText';
import IconButton from '../ui/IconButton';
import DropdownMenu from '../ui/menus/DropdownMenu';
import MenuItem from '../ui/menus/MenuItem';
import type { PageLook } from './bridge/pageLook';
import { DEVICE_LANG_KEYS, type PageDevice } from './questions/DeviceQuestion';

type OwnProps = {
  bot: AppUser;
  look: PageLook;
  isDark: boolean;
  isInstalled?: boolean;
  canOpenBot: boolean;
  allowedDevices: readonly PageDevice[];
  onBack: () => void;
  onReload: () => void;
  onDevice: (device: PageDevice) => void;
  onSettings: () => void;
};

const DEVICE_ICONS: [device: PageDevice, icon: IconName][] = [
  ['camera', 'video-outlined'],
  ['microphone', 'microphone'],
  ['geolocation', 'location'],
];

const WebAppHeader = ({ bot, look, isDark, isInstalled, canOpenBot, allowedDevices, ...handlers }: OwnProps) => {
  const translate = useTranslateFunction();
  const { onBack, onReload, onDevice, onSettings } = handlers;
  const { id: botId, firstName, isAttachBot } = bot;
  const { headerColor: color, hasBackButton, hasSettingsButton } = look;

  function openBot() {
    getActions().openChat({ id: botId });
    getActions().closeWebApp();
  }

  return (
    <div
      className={joinClassNames('modal-header', color && !suitsText(color, isDark) && 'inverse')}
      style={color && `background-color: ${color}`}
    >
      <IconButton
        icon={hasBackButton ? 'arrow-left' : 'close'}
        ariaLabel={translate(hasBackButton ? 'Common.Back' : 'Close')}
        onClick={onBack}
      />
      <div className="modal-title">
        <bdi>{renderText(firstName ?? '')}</bdi>
      </div>
      <DropdownMenu className="web-app-menu" positionX={translate.isRtl ? 'left' : 'right'}>
        {canOpenBot && (
          <MenuItem icon="bots" onClick={openBot}>
            {translate('BotWebViewOpenBot')}
          </MenuItem>
        )}
        <MenuItem icon="revote" onClick={onReload}>
          {translate('WebApp.ReloadPage')}
        </MenuItem>
        {DEVICE_ICONS.map(
          ([device, icon]) =>
            !allowedDevices.includes(device) && (
              <MenuItem key={device} icon={icon} onClick={() => onDevice(device)}>
                {translate(DEVICE_LANG_KEYS[device])}
              </MenuItem>
            ),
        )}
        {hasSettingsButton && (
          <MenuItem icon="settings" onClick={onSettings}>
            {translate('Settings')}
          </MenuItem>
        )}
        {isAttachBot && (
          <MenuItem
            icon={isInstalled ? 'stop' : 'install'}
            destructive={isInstalled}
            onClick={() => getActions().toggleAttachBot({ botId, isEnabled: !isInstalled })}
          >
            {translate(isInstalled ? 'WebApp.RemoveBot' : 'WebApp.AddToAttachmentAdd')}
          </MenuItem>
        )}
      </DropdownMenu>
    </div>
  );
};

/** Whether the theme's own text can be read on the colour. */
function suitsText(color: string, isDark: boolean) {
  const brightness = getColorBrightness(hexToRgb(color));
  return (isDark ? 255 - brightness : brightness) > 128;
}

export default WebAppHeader;
