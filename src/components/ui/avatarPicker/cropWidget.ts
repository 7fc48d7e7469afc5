import Croppie from 'croppie';
import 'croppie/croppie.css';
import { canvasToBlob } from '../../../framework';

const VIEWPORT_MARGIN_PX = 16;
const AVATAR_SIZE_PX = 1024;
const ARROW_STEPS = 20;
const ARROW_DIRECTIONS: Partial<Record<string, number>> = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1 };

export type CropWidget = Croppie;

/** Creates the widget inside the element, which must be in the page. */
export function createCropWidget(element: HTMLElement, zoomLabel: string): CropWidget {
  const { offsetWidth: width, offsetHeight: height } = element;
  const widget = new Croppie(element, {
    enableZoom: true,
    boundary: { width, height },
    viewport: { width: width - VIEWPORT_MARGIN_PX, height: height - VIEWPORT_MARGIN_PX, type: 'circle' },
    update() {
      const zoom = getZoomSlider(element);
      zoom.ariaValueText = `${Math.round((Number(zoom.value) / Number(zoom.min)) * 100)}%`;
    },
  });
  const zoom = getZoomSlider(element);
  zoom.ariaLabel = zoomLabel;
  zoom.addEventListener('keydown', zoomByArrowKey);
  return widget;
}

/** Moves the zoom slider in larger steps, because its own step is too small to be seen. */
function zoomByArrowKey(event: KeyboardEvent) {
  const direction = ARROW_DIRECTIONS[event.key];
  if (!direction) return;
  event.preventDefault();
  const zoom = event.currentTarget as HTMLInputElement;
  zoom.valueAsNumber += (direction * (Number(zoom.max) - Number(zoom.min))) / ARROW_STEPS;
  zoom.dispatchEvent(new Event('input'));
}

function getZoomSlider(element: HTMLElement) {
  return element.querySelector<HTMLInputElement>('.cr-slider')!;
}

/**
 * Returns `undefined` for a picture that can't be encoded. With
 * the widget's own blob format, the promise would never settle.
 */
export async function cropAvatar(widget: CropWidget) {
  const canvas = await widget.result({
    type: 'rawcanvas',
    // The picture is stored as a square. Each place in the client rounds it with its own styles.
    circle: false,
    size: { width: AVATAR_SIZE_PX, height: AVATAR_SIZE_PX },
    backgroundColor: 'white',
  });
  return canvasToBlob(canvas, 'image/jpeg', 1);
}
