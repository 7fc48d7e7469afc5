import { reportError, uploadFileToServer } from '../client';

/** Sends the file that a request is going to name. One that can't be sent ends the call like a refused request. */
export async function uploadRequestFile(file: File) {
  try {
    return await uploadFileToServer(file);
  } catch (error) {
    reportError((error as Error).message);
    return undefined;
  }
}
