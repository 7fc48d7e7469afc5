/*
 * Asks before it opens the address that is stored in the tab's state. The dialog is open as long
 * as there is such an address, and both answers clear it by calling the toggle action without one.
 */
import { processDeepLink } from '../../app/links/processDeepLink';
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import { ensureProtocol } from '../../text/links/urls';
import { renderText } from '../common/helpers/renderText';
import ConfirmPrompt from '../ui/dialogs/ConfirmPrompt';

type StateProps = { url?: string };

/** Shows the address of a link, and asks whether it shall be opened. */
const SafeLinkModal = ({ url }: StateProps) => {
  const translate = useTranslateFunction();
  const close = useStableCallback(() => getActions().toggleSafeLinkModal());

  const open = useStableCallback(() => {
    // Links that the app can handle itself are processed here and open no new tab. For the others,
    // `noopener` denies the new page access to this window.
    if (url && !processDeepLink(url)) window.open(ensureProtocol(url), '_blank', 'noopener');
    close();
  });

  return (
    <ConfirmPrompt
      isOpen={Boolean(url)}
      title={translate('OpenUrlTitle')}
      textParts={renderText(translate('OpenUrlAlert2', url), ['links'])}
      confirmLabel={translate('OpenUrlTitle')}
      confirmHandler={open}
      onClose={close}
    />
  );
};

export default memo(
  withGlobal((global): StateProps => ({ url: selectTabRecord(global).safeLinkModalUrl }))(SafeLinkModal),
);
