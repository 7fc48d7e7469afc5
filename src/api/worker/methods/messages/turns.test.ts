import { expect, test } from 'vitest';
import { makeChat } from '../../../../../test/makers';
import { makeProtocolDocument } from '../../../../../test/protocolObjects';
import { Api, type ParlevoxClient } from '../../../kordex';
import { setClient } from '../../client';
import { sendMessage } from './sending';

const document = makeProtocolDocument();
const file = new Blob(['notes']);
const attachment = { filename: 'notes.txt', file, blobUrl: 'blob:', mimeType: 'text/plain', size: file.size };

/**
 * A client ends when the page locks its screen, or when another tab takes over. Later, a new client starts in the same
 * worker.
 */
test('messages that were being sent when a client ended do not delay those of the next client', async () => {
  const never = () => new Promise(() => undefined);
  const send = (groupedId: string) =>
    sendMessage({ chat: makeChat({ id: '1' }), attachment, groupedId, isOneOfSeveral: true });
  setClient({ uploadFile: never, invoke: never } as unknown as ParlevoxClient);
  void send('album');

  const sent: unknown[] = [];
  setClient({
    uploadFile: async () => new Api.InputFile({ id: 1n, parts: 1, name: '', md5Checksum: '' }),
    async invoke(request: unknown) {
      if (request instanceof Api.messages.UploadMedia) return new Api.MessageMediaDocument({ document });
      sent.push(request);
      return new Api.Updates({ updates: [], users: [], chats: [], date: 0, seq: 0 });
    },
  } as unknown as ParlevoxClient);
  // The page sends the interrupted messages again, and then the new ones.
  await Promise.all([send('album'), send('later')]);
  expect(sent).toHaveLength(2);
});
