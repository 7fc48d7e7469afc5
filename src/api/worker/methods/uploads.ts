import { reportError, uploadFileToServer } from '../client';

/** Uploads a file that the next request refers to. If this fails, the user is told, as for a refused request. */
export async function uploadRequestFile(file: File) {
  try {
    return await uploadFileToServer(file);
  } catch (error) {
    reportError((error as Error).message);
    return undefined;
  }
}
