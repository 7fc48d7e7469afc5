import Vexel, { memo } from '../../../framework';
import './MessageAppendix.scss';

type OwnProps = { isOwn: boolean };

/** The tail of the last bubble in a group, which points to the sender. */
const MessageAppendix = ({ isOwn }: OwnProps) => (
  <svg className={isOwn ? 'svg-appendix own' : 'svg-appendix'} width="9" height="20" viewBox="0 0 9 20" aria-hidden>
    <path className="corner" d="M0 0C.4 8.2 2.6 14.4 8.3 18.2 9.2 18.8 8.8 20 7.7 20H0Z" />
  </svg>
);

export default memo(MessageAppendix);
