/*
 * Shows who is doing what in a chat, such as typing, followed by animated dots. The wrapper looks
 * up the user only if the typing status has a userId.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { getUserFirstOrLastName } from '../../../global/helpers';
import { selectUser } from '../../../global/selectors';
import type { AppTypingStatus, AppUser } from '../../../shared/types';
import { renderText } from '../helpers/renderText';
import DotAnimation from './DotAnimation';
import './TypingStatus.scss';

type OwnProps = { typingStatus: AppTypingStatus };
type StateProps = { typingUser?: AppUser };

const TypingStatus = ({ typingStatus, typingUser }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // Falsy for an unknown user and for the current one, so just the action is shown.
  const name = typingUser && !typingUser.isSelf && getUserFirstOrLastName(typingUser);
  // The name has its own element, so its placeholder is removed and trim drops the space left at
  // the edge. The emoji comes from a function because replace would interpret dollar signs in a
  // plain string.
  const action = translate(typingStatus.action)
    .replace('{user}', '')
    .replace('{emoji}', () => typingStatus.emoji ?? '')
    .trim();

  return (
    <p className="typing-status" dir={translate.isRtl ? 'rtl' : 'auto'}>
      {name && (
        <span className="sender-name" dir="auto">
          {renderText(name)}
        </span>
      )}
      <DotAnimation content={action} />
    </p>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { typingStatus }): StateProps => ({
      typingUser: typingStatus.userId ? selectUser(global, typingStatus.userId) : undefined,
    }),
  )(TypingStatus),
);
