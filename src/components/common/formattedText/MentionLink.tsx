/*
 * Renders a mention as a pressable link that opens the mentioned chat, by id if the user is known
 * and by username otherwise.
 */
import Vexel, { memo, useStableCallback, type VexelNode } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectUser } from '../../../global/selectors';
import { ApiMessageEntityTypes } from '../../../shared/constants';
import { makeWordsPressable } from '../helpers/makePressable';

type OwnProps = {
  userId?: string;
  /** The username with its at sign. */
  username?: string;
  children: VexelNode;
};

const MentionLink = ({ userId, username, children }: OwnProps) => {
  const openChat = useStableCallback(() => {
    if (userId && selectUser(getGlobal(), userId)) getActions().openChat({ id: userId });
    else if (username) getActions().openChatByUsername({ username: username.slice(1) });
  });

  return (
    <a
      className="text-entity-link"
      dir="auto"
      data-entity-type={userId ? ApiMessageEntityTypes.MentionName : ApiMessageEntityTypes.Mention}
      {...makeWordsPressable(openChat)}
    >
      {children}
    </a>
  );
};

export default memo(MentionLink);
