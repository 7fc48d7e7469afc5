import type { ConnectionStatus } from '../../../app/hooks/useConnectionStatus';
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import IconButton from '../../ui/IconButton';
import Spinner from '../../ui/placeholders/Spinner';
import Transition from '../../ui/transitions/Transition';
import './ConnectionStatusOverlay.scss';

type OwnProps = { status: ConnectionStatus; text: string };

/** Covers the end of the chat list while the client is connecting or updating. */
const ConnectionStatusOverlay = ({ status, text }: OwnProps) => {
  const translate = useTranslateFunction();

  return (
    <div id="ConnectionStatusOverlay" role="status" dir={translate.isRtl ? 'rtl' : undefined}>
      <Spinner color="black" />
      <div className="text">
        <Transition name="slideFade" activeKey={status}>
          <span dir="auto">{text}</span>
        </Transition>
      </div>
      {/* A click anywhere on the overlay closes it. The button is for keyboard users. */}
      <IconButton
        icon="close"
        size="tiny"
        color="translucent-black"
        ariaLabel={translate('Common.Close')}
        noFastClick
      />
    </div>
  );
};

export default memo(ConnectionStatusOverlay);
