/*
 * Draws the bar above a bot's page, with a button to go back or close, the name of the bot and a
 * menu. It keeps no state: the look, which the page can change, and the allowed devices come from
 * the parent, and most presses go back to it through the handlers. Only opening the chat with the
 * bot and changing the attachment menu call global actions from here. If the page has set a colour
 * for the bar, its brightness decides whether the text has to be inverted.
 */
import Vexel, { useTranslateFunction } from '../../framework';
import { getActions } from '../../global';
import type { PageDevice } from '../../global/types';
import { joinClassNames } from '../../shared/classNames';
import { getColorBrightness, hexToRgb } from '../../shared/colors';
import type { AppUser, IconName } from '../../shared/types';
import { renderText } from '../common/helpers/renderText';
import IconButton from '../ui/IconButton';
import DropdownMenu from '../ui/menus/DropdownMenu';
import MenuItem from '../ui/menus/MenuItem';
import type { PageLook } from './bridge/pageLook';

type OwnProps = {
  bot: AppUser;
  look: PageLook;
  isDark: boolean;
  isInstalled?: boolean;
  canOpenBot: boolean;
  allowedDevices: readonly PageDevice[];
  /**
   * Called for the arrow and for the cross alike; the parent decides by the same look whether to
   * tell the page or to close.
   */
  onBack: () => void;
  onReload: () => void;
  /**
   * Called both to allow and to block a device. The parent tells the two apart by its list of
   * allowed devices.
   */
  onDevice: (device: PageDevice) => void;
  onSettings: () => void;
};

/**
 * The menu shows the devices in this order. Each has two texts, and the one for blocking is shown
 * while the device is allowed.
 */
const DEVICE_ITEMS: { device: PageDevice; icon: IconName; allowLangKey: string; blockLangKey: string }[] = [
  { device: 'camera', icon: 'video-outlined', allowLangKey: 'Allow Camera', blockLangKey: 'Block Camera' },
  { device: 'microphone', icon: 'microphone', allowLangKey: 'Allow Microphone', blockLangKey: 'Block Microphone' },
  { device: 'geolocation', icon: 'location', allowLangKey: 'Allow Location', blockLangKey: 'Block Location' },
];

const WebAppHeader = ({ bot, look, isDark, isInstalled, canOpenBot, allowedDevices, ...handlers }: OwnProps) => {
  const translate = useTranslateFunction();
  const { onBack, onReload, onDevice, onSettings } = handlers;
  const { id: botId, firstName, isAttachBot } = bot;
  // Without a colour from the page, the bar gets neither an inline style nor the inverse class and
  // keeps the look of the theme.
  const { headerColor: color, hasBackButton, hasSettingsButton } = look;

  // The page closes here without a question, even if it has asked for confirmation, because the
  // action is called directly.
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
        {DEVICE_ITEMS.map(({ device, icon, allowLangKey, blockLangKey }) => (
          <MenuItem key={device} icon={icon} onClick={() => onDevice(device)}>
            {translate(allowedDevices.includes(device) ? blockLangKey : allowLangKey)}
          </MenuItem>
        ))}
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

/** Whether the text colour of the theme is readable on this background. */
function suitsText(color: string, isDark: boolean) {
  // The colour has to be one that hexToRgb can read.
  const brightness = getColorBrightness(hexToRgb(color));
  // A dark theme has light text, so the scale is turned round. A brightness of 200 suits the light
  // theme, but in the dark one it gives 55 and the text is inverted; 100 gives 155 there and
  // suits. Both comparisons are strict, so values from 127 to 128 suit neither theme.
  return (isDark ? 255 - brightness : brightness) > 128;
}

export default WebAppHeader;
