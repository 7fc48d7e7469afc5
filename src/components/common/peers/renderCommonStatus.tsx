import Vexel, { type VexelNode } from '../../../framework';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppTypingStatus, IconName } from '../../../shared/types';
import Icon from '../../ui/Icon';
import { renderText } from '../helpers/renderText';
import DotAnimation from './DotAnimation';
import TypingStatus from './TypingStatus';

export type CommonStatusProps = {
  typingStatus?: AppTypingStatus;
  /** Shown instead of the status of the peer. */
  status?: string;
  statusIcon?: IconName;
  /** Adds animated dots to `status`. */
  withDots?: boolean;
};

/**
 * Renders the status lines that people and groups have in common. Returns undefined if the peer's own status has to be
 * shown.
 */
export function renderCommonStatus(
  translate: TranslateFunction,
  { typingStatus, status, statusIcon, withDots }: CommonStatusProps,
  isUpdating: boolean,
): VexelNode {
  if (status && withDots) return <DotAnimation className="status" content={status} />;
  if (status) {
    return (
      <span className="status" dir="auto">
        {statusIcon && <Icon className="status-icon" name={statusIcon} />}
        {renderText(status)}
      </span>
    );
  }
  if (isUpdating) return <DotAnimation className="status" content={translate('Updating')} />;
  return typingStatus && <TypingStatus typingStatus={typingStatus} />;
}
