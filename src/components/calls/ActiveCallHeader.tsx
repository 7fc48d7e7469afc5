import Vexel, { memo, useMutatePhaseEffect, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { getUserFirstOrLastName } from '../../global/helpers';
import { selectActiveGroupCall, selectPhoneCallPeer } from '../../global/selectors';
import { joinClassNames } from '../../shared/classNames';
import { renderText } from '../common/helpers/renderText';
import Portal from '../ui/Portal';
import './ActiveCallHeader.scss';

/** The bar is open while a call is running and its window is minimized. */
type OwnProps = { isOpen: boolean };
type StateProps = { title?: string };

/** A bar at the top of the page that opens the window of a minimized call again. */
const ActiveCallHeader = ({ isOpen, title }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  useMutatePhaseEffect(() => {
    if (!isOpen) return undefined;
    document.body.classList.add('has-call-header');
    void window.desktopBridge?.setTrafficLightPosition('lowered');
    return () => {
      document.body.classList.remove('has-call-header');
      void window.desktopBridge?.setTrafficLightPosition('standard');
    };
  }, [isOpen]);

  return (
    <Portal>
      <button
        type="button"
        className={joinClassNames('ActiveCallHeader', isOpen && 'open')}
        inert={!isOpen}
        onClick={() => getActions().toggleGroupCallPanel({ force: false })}
      >
        <span dir="auto">{renderText(title || translate('VoipGroupVoiceChat'))}</span>
      </button>
    </Portal>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global): StateProps => ({
      title: getUserFirstOrLastName(selectPhoneCallPeer(global)) || selectActiveGroupCall(global)?.title,
    }),
    // The bar keeps its title until it has closed.
    (global) => Boolean(global.phoneCall ?? global.groupCalls.activeGroupCallId),
  )(ActiveCallHeader),
);
