import { translate } from '../../app/localization';
import { getActions } from '../../global';

/** Asks for the browser's permission to use microphone and camera. Tells the user if it is refused. */
export async function checkCallMediaPermissions(isVideo = false) {
  if (isVideo && !(await canCapture('video'))) {
    getActions().showNotification({ message: translate('Call.Camera.Error') });
    return;
  }
  if (!(await canCapture('audio'))) {
    getActions().showNotification({ message: translate('RequestAcces.Error.HaveNotAccess.Call') });
  }
}

async function canCapture(kind: 'audio' | 'video') {
  try {
    const tracks = (await navigator.mediaDevices.getUserMedia({ [kind]: true })).getTracks();
    for (const track of tracks) track.stop();
    return tracks.some((track) => track.kind === kind);
  } catch {
    return false;
  }
}
