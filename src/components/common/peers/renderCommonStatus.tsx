import Vexel, { type VexelNode } from '../../../framework';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppTypingStatus, IconName } from '../../../shared/types';
import Icon from '../../ui/Icon';
import { renderText } from '../helpers/renderText';
import DotAnimation from './DotAnimation';
import TypingStatus from './TypingStatus';

export type CommonStatusProps = {
  typingStatus?: AppTypingStatus;
  /** Shown in place of what is known about the peer. */
  status?: string;
  statusIcon?: IconName;
  /** The given status goes on in dots. */
  withDots?: boolean;
};

/** The status lines that people and groups have in common, or nothing when the peer's own one is due. */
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
