/*
 * Renders the title of the screen for the chat type, with one text for channels and another for
 * all other chats.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectIsChannel } from '../../../global/selectors';
import type { ManagementScreenProps } from '../screens';

const ChatTypeTitle = ({ isChannel }: { isChannel: boolean }) => (
  <>{useTranslateFunction()(isChannel ? 'ChannelTypeHeader' : 'GroupTypeHeader')}</>
);

export default memo(
  withGlobal<ManagementScreenProps>((global, { chatId }) => ({ isChannel: selectIsChannel(global, chatId) }))(
    ChatTypeTitle,
  ),
);
