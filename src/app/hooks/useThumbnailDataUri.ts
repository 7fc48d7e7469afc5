import { useMemo } from '../../framework';
import { getGlobal } from '../../global';
import { getMessageMediaThumbDataUri } from '../../global/helpers/messageContent';
import { selectTheme } from '../../global/selectors';
import type { AppMessage, AppThumbnail } from '../../shared/types';

type ThumbnailSource = Pick<AppMessage, 'content'> | { thumbnail?: AppThumbnail };

/**
 * Returns the small preview that is shown until the media has loaded. Outlines of stickers are white in the dark theme.
 */
export function useThumbnailDataUri(source?: ThumbnailSource) {
  const dataUri = source && ('content' in source ? getMessageMediaThumbDataUri(source) : source.thumbnail?.dataUri);
  const isDark = selectTheme(getGlobal()) === 'dark';

  // Memoized, because outlines can be long texts, and lists render often.
  return useMemo(() => (isDark ? dataUri?.replace('<svg', '<svg fill="white"') : dataUri), [dataUri, isDark]);
}
