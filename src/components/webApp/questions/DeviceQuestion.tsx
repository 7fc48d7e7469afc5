import Vexel, { useTranslateFunction } from '../../../framework';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';

/** What a page can use, in the browser's words. */
export type PageDevice = 'camera' | 'microphone' | 'geolocation';

type OwnProps = { device?: PageDevice; onAllow: (device: PageDevice) => void; onClose: () => void };

export const DEVICE_LANG_KEYS: Record<PageDevice, string> = {
  camera: 'Allow Camera',
  microphone: 'Allow Microphone',
  geolocation: 'Allow Location',
};

/** The browser asks only once for all pages in the client, and not again after a call. */
const DeviceQuestion = ({ device, onAllow, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  return (
    <ConfirmPrompt
      isOpen={Boolean(device)}
      title={device && translate(DEVICE_LANG_KEYS[device])}
      text={translate("The bot's page will reload, and can use it until you close the page.")}
      confirmLabel={translate('lng_bot_allow_write_confirm')}
      confirmHandler={() => onAllow(device!)}
      onClose={onClose}
    />
  );
};

export default DeviceQuestion;
