import { callApi } from '../../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { updateChatMessage } from '../../../global/reducers';
import { selectChat } from '../../../global/selectors';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Has a voice or round video message written down. The text arrives bit by bit. */
    transcribeAudio: { chatId: string; messageId: number };
  }
}

addActionHandler('transcribeAudio', async (global, _actions, { chatId, messageId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;

  // An empty id says that the text is on its way.
  setGlobal(updateChatMessage(global, chatId, messageId, { transcriptionId: '', isTranscriptionError: false }));
  const transcriptionId = await callApi('transcribeAudio', { chat, messageId });
  setGlobal(
    updateChatMessage(getGlobal(), chatId, messageId, { transcriptionId, isTranscriptionError: !transcriptionId }),
  );
});
