import { callApi } from '../../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { updateChatMessage } from '../../../global/reducers';
import { selectChat } from '../../../global/selectors';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Requests the text of a voice message or round video message. It arrives in several parts. */
    transcribeAudio: { chatId: string; messageId: number };
  }
}

addActionHandler('transcribeAudio', async (global, _actions, { chatId, messageId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;

  // An empty id means that the text has been requested.
  setGlobal(updateChatMessage(global, chatId, messageId, { transcriptionId: '', isTranscriptionError: false }));
  const transcriptionId = await callApi('transcribeAudio', { chat, messageId });
  setGlobal(
    updateChatMessage(getGlobal(), chatId, messageId, { transcriptionId, isTranscriptionError: !transcriptionId }),
  );
});
