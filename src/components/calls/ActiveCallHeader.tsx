import Vexel, { memo, useMutatePhaseEffect, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { getUserFirstOrLastName } from '../../global/helpers';
import { selectActiveGroupCall, selectPhoneCallPeer } from '../../global/selectors';
import { joinClassNames } from '../../shared/classNames';
import { renderText } from '../common/helpers/renderText';
import Portal from '../ui/Portal';
import './ActiveCallHeader.scss';

/** It is open while a call goes on without its window. */
type OwnProps = { isOpen: boolean };
type StateProps = { title?: string };

/** The way back to a minimized call, above everything else on the page. */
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
    // The title stays until the bar has gone.
    (global) => Boolean(global.phoneCall ?? global.groupCalls.activeGroupCallId),
  )(ActiveCallHeader),
);
