import Vexel, { memo, type VexelNode } from '../../../framework';

type OwnProps = {
  userId?: string;
  /** With its at sign. */
  username?: string;
  children: VexelNode;
};

const MentionLink = ({ userId, children }: OwnProps) => (
  // biome-ignore lint/a11y/useValidAnchor: it leads to a chat, which has no address
  <a
    className="text-entity-link"
    dir="auto"
    data-entity-type={userId ? 'MessageEntityMentionName' : 'MessageEntityMention'}
  >
    {children}
  </a>
);

export default memo(MentionLink);
