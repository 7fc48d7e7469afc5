/*
 * Renders one avatar for each peer in the given order. The peer ids serve as keys, so they must be
 * unique within the list. A missing or empty list leaves an empty container, which still has its
 * class name and text direction.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { AppPeer } from '../../../shared/types';
import Avatar, { type AvatarSize } from './Avatar';
import './AvatarList.scss';

type OwnProps = {
  peers?: readonly AppPeer[];
  size: Exclude<AvatarSize, 'giant'>;
  className?: string;
};

/** A row of overlapping avatars. */
const AvatarList = ({ peers, size, className }: OwnProps) => {
  const { isRtl } = useTranslateFunction();

  return (
    <div className={joinClassNames('AvatarList', className)} dir={isRtl ? 'rtl' : 'ltr'}>
      {peers?.map((peer) => (
        <Avatar key={peer.id} peer={peer} size={size} />
      ))}
    </div>
  );
};

export default memo(AvatarList);
