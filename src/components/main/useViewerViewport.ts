import { cancelEvent, HAS_COARSE_POINTER, IS_INSTALLED_APP, PLATFORM_IS_IOS, useDeferredEffect } from '../../framework';

const WITH_COVER = 'width=device-width, initial-scale=1, shrink-to-fit=no, viewport-fit=cover';

const viewport = document.querySelector<HTMLMetaElement>('meta[name="viewport"]');
const initialContent = viewport?.content;

/**
 * On touch screens, viewers use the whole screen, including
 * the edges. Two fingers zoom the picture, but never the page.
 */
export function useViewerViewport(isViewerOpen: boolean) {
  useDeferredEffect(() => {
    if (!HAS_COARSE_POINTER || !viewport) return undefined;

    viewport.content = isViewerOpen ? WITH_COVER : initialContent!;
    if (isViewerOpen || !PLATFORM_IS_IOS || IS_INSTALLED_APP) return undefined;

    document.addEventListener('gesturestart', cancelEvent);
    return () => document.removeEventListener('gesturestart', cancelEvent);
  }, [isViewerOpen]);
}
