import { useDeferredEffect, useState } from '../../../framework';
import type { ThemeKey } from '../../../global/types';
import * as cacheApi from '../../../shared/cacheStorage';
import { CUSTOM_BG_CACHE_NAME } from '../../../shared/constants';
import { resetBackground } from '../../common/helpers/resetBackground';

/** Returns the chosen background as a CSS value: a colour, or the URL of the picture that is stored on this device. */
export function useCustomBackground(theme: ThemeKey, background: string | undefined) {
  const isColor = background?.startsWith('#');
  const [picture, setPicture] = useState<{ background: string; theme: ThemeKey; url: string }>();

  useDeferredEffect(() => {
    // The URL of the last picture has been revoked.
    setPicture(undefined);
    if (!background || isColor) return undefined;

    let isObsolete = false;
    let url: string | undefined;

    async function load() {
      const blob = await cacheApi.fetch(CUSTOM_BG_CACHE_NAME, theme, cacheApi.Type.Blob);
      if (isObsolete) return;

      url = blob && URL.createObjectURL(blob);
      const isShowable = url && (await canShowPicture(url));
      if (isObsolete) return;

      if (url && isShowable) setPicture({ background: background!, theme, url });
      else resetBackground(theme);
    }

    void load();
    return () => {
      isObsolete = true;
      if (url) URL.revokeObjectURL(url);
    };
  }, [theme, background, isColor]);

  if (!background || isColor) return background;
  return picture?.background === background && picture.theme === theme ? `url(${picture.url})` : undefined;
}

/** Also decodes the picture, so that it appears at once. */
async function canShowPicture(url: string) {
  const image = new Image();
  image.src = url;
  try {
    await image.decode();
    return true;
  } catch {
    return false;
  }
}
