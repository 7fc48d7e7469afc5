/*
 * Renders the heading above the statistics of a chat, with one text for channels and another for
 * other chats, chosen by a flag that comes from the global state.
 */
import Vexel, { memo, useTranslateFunction } from '../../framework';
import { withGlobal } from '../../global';
import { selectIsChannel } from '../../global/selectors';
import type { RightContentProps } from './contents';

type StateProps = { isChannel: boolean };

const StatisticsTitle = ({ isChannel }: StateProps) => (
  <h3>{useTranslateFunction()(isChannel ? 'ChannelStats.Title' : 'GroupStats.Title')}</h3>
);

export default memo(
  withGlobal<RightContentProps>((global, { chatId }): StateProps => ({ isChannel: selectIsChannel(global, chatId) }))(
    StatisticsTitle,
  ),
);
