import { uploadFileToServer } from '../client';
import { queueUpdate } from '../updates/queue';

/** Sends the file that a request is going to name. One that can't be sent ends the call like a refused request. */
export async function uploadRequestFile(file: File) {
  try {
    return await uploadFileToServer(file);
  } catch (error) {
    queueUpdate({ '@type': 'error', error: { message: (error as Error).message, hasErrorKey: true } });
    return undefined;
  }
}
