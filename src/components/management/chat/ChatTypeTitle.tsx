import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { isChatChannel } from '../../../global/helpers';
import { selectChat } from '../../../global/selectors';
import type { ManagementScreenProps } from '../screens';

const ChatTypeTitle = ({ isChannel }: { isChannel: boolean }) => (
  <>{useTranslateFunction()(isChannel ? 'ChannelTypeHeader' : 'GroupTypeHeader')}</>
);

export default memo(
  withGlobal<ManagementScreenProps>((global, { chatId }) => {
    const chat = selectChat(global, chatId);
    return { isChannel: Boolean(chat && isChatChannel(chat)) };
  })(ChatTypeTitle),
);
