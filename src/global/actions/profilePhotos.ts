import { callApi } from '../../app/callApi';
import { indexByKey } from '../../shared/collections';
import { addActionHandler, getGlobal, setGlobal } from '..';
import { updateUsers } from '../reducers';

export interface ProfilePhotoActions {
  uploadProfilePhoto: {
    file: File;
    /** For people to whom the privacy settings do not show the photo. */
    isFallback?: boolean;
    isVideo?: boolean;
    /** The moment of the video that stands for it, in seconds. */
    videoTs?: number;
  };
}

addActionHandler('uploadProfilePhoto', async (_global, _actions, { file, isFallback, isVideo, videoTs }) => {
  const answer = await callApi('uploadProfilePhoto', file, isFallback, isVideo, videoTs);
  if (answer) setGlobal(updateUsers(getGlobal(), indexByKey(answer.users, 'id')));
});
