/*
 * Lays out one entry in the list of recent posts, for messages and stories alike. The caller
 * supplies the content and the click handler, so this component needs no access to the global
 * state.
 */
import Vexel, { useTranslateFunction, type VexelNode } from '../../../framework';
import { formatHumanDateWithTime } from '../../../shared/formats/dateFormats';
import { formatIntegerCompact } from '../../../shared/formats/numberFormats';
import type { AppPostInteractionCounters } from '../../../shared/types';
import Icon from '../../ui/Icon';
import ListItem from '../../ui/lists/ListItem';
import './PostRow.scss';

type OwnProps = {
  /**
   * The counters come with the statistics and not from the post, so they can be shown even before
   * the post itself is loaded.
   */
  counters: AppPostInteractionCounters;
  /** The time of the post in seconds. */
  date?: number;
  /** The text of the post, or a description of its content. */
  children: VexelNode;
  onClick: () => void;
};

/** One of the latest posts of a channel, with its views, reactions and shares. */
const PostRow = ({ counters, date, children, onClick }: OwnProps) => {
  const translate = useTranslateFunction();
  const { viewsCount, reactionsCount, forwardsCount } = counters;

  // Reactions and shares appear only if they are above zero. With 3 reactions and 0 shares there
  // is just the heart; with 0 and 0 a text takes the place of both.
  return (
    <ListItem className="PostRow chat-item-clickable" onClick={onClick}>
      <div className="line">
        <span className="summary" dir="auto">
          {children}
        </span>
        <span className="views">{translate('ChannelStats.ViewsCount', viewsCount, 'i')}</span>
      </div>
      <div className="line secondary">
        <span>{date && formatHumanDateWithTime(translate, date * 1000, true)}</span>
        <span className="counters">
          {reactionsCount > 0 && (
            <span>
              <Icon name="heart-outline" /> {formatIntegerCompact(reactionsCount)}
            </span>
          )}
          {forwardsCount > 0 && (
            <span>
              <Icon name="forward" /> {formatIntegerCompact(forwardsCount)}
            </span>
          )}
          {!reactionsCount && !forwardsCount && translate('ChannelStats.SharesCount_ZeroValueHolder')}
        </span>
      </div>
    </ListItem>
  );
};

export default PostRow;
