/*
 * Wraps Modal for calls: it adds the dark theme and the fullscreen class, and answers a request to
 * close with minimizeCall. It keeps no state of its own, so it stays open until the caller passes
 * isOpen as false.
 */
import Vexel, { type VexelNode } from '../../framework';
import { getActions } from '../../global';
import { joinClassNames } from '../../shared/classNames';
import Modal from '../ui/dialogs/Modal';
import './CallWindow.scss';

type OwnProps = {
  isOpen: boolean;
  isFullscreen: boolean;
  className: string;
  ariaLabel: string;
  isUnasked?: boolean;
  children: VexelNode;
  onCloseAnimationEnd?: () => void;
};

/** The window of a call. When it closes, it is minimized to a bar, and the call continues. */
const CallWindow = ({
  isOpen,
  isFullscreen,
  className,
  ariaLabel,
  isUnasked,
  children,
  onCloseAnimationEnd,
}: OwnProps) => (
  <Modal
    isOpen={isOpen}
    className={joinClassNames('CallWindow component-theme-dark', className, isFullscreen && 'fullscreen')}
    ariaLabel={ariaLabel}
    isUnasked={isUnasked}
    onClose={minimizeCall}
    onCloseAnimationEnd={onCloseAnimationEnd}
  >
    {children}
  </Modal>
);

/**
 * Passes the opposite of ActiveCallHeader, which opens the window with force set to false.
 */
export function minimizeCall() {
  getActions().toggleGroupCallPanel({ force: true });
}

export default CallWindow;
