import Croppie from 'croppie';
import 'croppie/croppie.css';

const VIEWPORT_MARGIN_PX = 16;
const AVATAR_SIZE_PX = 1024;

export type CropWidget = Croppie;

/** Fills the element, which must be in the page. */
export function createCropWidget(element: HTMLElement): CropWidget {
  const { offsetWidth: width, offsetHeight: height } = element;
  return new Croppie(element, {
    enableZoom: true,
    boundary: { width, height },
    viewport: { width: width - VIEWPORT_MARGIN_PX, height: height - VIEWPORT_MARGIN_PX, type: 'circle' },
  });
}

export function cropAvatar(widget: CropWidget) {
  return widget.result({
    type: 'blob',
    format: 'jpeg',
    quality: 1,
    // The client rounds avatars itself, each place in its own way.
    circle: false,
    size: { width: AVATAR_SIZE_PX, height: AVATAR_SIZE_PX },
    backgroundColor: 'white',
  });
}
