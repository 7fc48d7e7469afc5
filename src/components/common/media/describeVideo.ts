/*
 * Builds the label from translated words: a GIF is only named by its kind, while other videos also
 * get their formatted duration after a comma.
 */
import { getComma } from '../../../shared/formats/comma';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppVideo } from '../../../shared/types';

/** Describes a video for screen readers. */
export function describeVideo(translate: TranslateFunction, { isGif, duration }: AppVideo) {
  return isGif
    ? translate('AttachGif')
    : `${translate('AttachVideo')}${getComma(translate)}${formatMediaDuration(duration)}`;
}
