import Vexel, { useTranslateFunction } from '../../../framework';
import type { PageDevice } from '../../../global/types';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';

type OwnProps = { device?: PageDevice; onAllow: (device: PageDevice) => void; onClose: () => void };

const TITLES: Record<PageDevice, string> = {
  camera: 'Allow Camera?',
  microphone: 'Allow Microphone?',
  geolocation: 'Allow Location?',
};

/**
 * Asks whether a bot's pages may use a device. The browser's own question
 * isn't enough, because its answer applies to all pages in the client.
 */
const DeviceQuestion = ({ device, onAllow, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  return (
    <ConfirmPrompt
      isOpen={Boolean(device)}
      title={device && translate(TITLES[device])}
      text={translate("This bot's pages can use it until you block it in their menu. The page will reload now.")}
      confirmLabel={translate('lng_bot_allow_write_confirm')}
      confirmHandler={() => onAllow(device!)}
      onClose={onClose}
    />
  );
};

export default DeviceQuestion;
