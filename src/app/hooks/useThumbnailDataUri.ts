import { useMemo } from '../../framework';
import { getGlobal } from '../../global';
import { getMessageMediaThumbDataUri } from '../../global/helpers/messageContent';
import { selectTheme } from '../../global/selectors';
import type { AppMessage, AppThumbnail } from '../../shared/types';

type ThumbnailSource = Pick<AppMessage, 'content'> | { thumbnail?: AppThumbnail };

/** The small picture that media shows before it has loaded. Sticker outlines are drawn in white on dark. */
export function useThumbnailDataUri(source?: ThumbnailSource) {
  const dataUri = source && ('content' in source ? getMessageMediaThumbDataUri(source) : source.thumbnail?.dataUri);
  const isDark = selectTheme(getGlobal()) === 'dark';

  // Outlines can be long, and lists render often.
  return useMemo(() => (isDark ? dataUri?.replace('<svg', '<svg fill="white"') : dataUri), [dataUri, isDark]);
}
