import { canReadPixels } from '../../shared/media/canReadPixels';
import { sleep } from '../../shared/schedulers';
import { handleError } from '../safeExecution';

const PREVIEW_TIMEOUT_MS = 2000;
const PREVIEW_POSITION_S = 1;

export function readBlobAsDataUrl(blob: Blob) {
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => {
      if (typeof reader.result === 'string') {
        resolve(reader.result);
      } else {
        reject(new Error('Failed to read blob'));
      }
    };
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}

export function fileFromBlob(blob: Blob, name: string) {
  return new File([blob], name, { type: blob.type, lastModified: Date.now() });
}

export function loadImageElement(url: string) {
  return new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image();
    image.onload = () => resolve(image);
    image.onerror = () => reject(new Error('Failed to load image'));
    image.src = url;
  });
}

export function loadVideoElement(url: string) {
  return new Promise<HTMLVideoElement>((resolve, reject) => {
    const video = document.createElement('video');
    video.volume = 0;
    video.onloadedmetadata = () => resolve(video);
    video.onerror = () => reject(new Error('Failed to load video'));
    video.src = url;
  });
}

/** Returns an object URL of a still frame from the first second, or `undefined` when the video doesn't load in time. */
export async function makeVideoPreviewUrl(url: string) {
  const frame = await Promise.race([captureFrame(url), sleep(PREVIEW_TIMEOUT_MS)]);
  return frame ? URL.createObjectURL(frame) : undefined;
}

async function captureFrame(url: string) {
  try {
    const video = await loadVideoElement(url);
    if (!video.videoWidth || !video.videoHeight) return undefined;

    await new Promise((resolve) => {
      video.onseeked = resolve;
      video.currentTime = Math.min(video.duration, PREVIEW_POSITION_S);
    });

    return await canvasToBlob(drawToCanvas(video));
  } catch (error) {
    handleError(error);
    return undefined;
  }
}

export async function downloadAsBlob(url: string) {
  const response = await fetch(url);
  return response.blob();
}

export function drawToCanvas(source: HTMLImageElement | HTMLVideoElement | HTMLCanvasElement) {
  const canvas = document.createElement('canvas');
  if (source instanceof HTMLVideoElement) {
    canvas.width = source.videoWidth;
    canvas.height = source.videoHeight;
  } else {
    canvas.width = source.width;
    canvas.height = source.height;
  }
  canvas.getContext('2d')!.drawImage(source, 0, 0);
  return canvas;
}

let wasCanvasReadable = false;

/** Whether the browser lets the page read what it has drawn. Some users forbid it, and may still allow it later. */
export function isCanvasReadable() {
  wasCanvasReadable ||= canReadPixels(document.createElement('canvas').getContext('2d')!);
  return wasCanvasReadable;
}

/** Resolves to `null` when the canvas can't be encoded, or the browser hides from pages what they have drawn. */
export async function canvasToBlob(canvas: HTMLCanvasElement, type?: string, quality?: number) {
  if (!isCanvasReadable()) return null;
  return new Promise<Blob | null>((resolve) => {
    canvas.toBlob(resolve, type, quality);
  });
}

/** Turns the result of a file dialog or a drop into an array; `undefined` when there is no file. */
export function normalizeFileList(list: ArrayLike<File>): File[] | undefined {
  if (!list.length) return undefined;

  return Array.from(list, (file) => {
    // Some systems don't know the type of `.mov` files.
    const isUntypedMovie = !file.type && file.name.toLowerCase().endsWith('.mov');
    return isUntypedMovie ? new File([file], file.name, { type: 'video/quicktime' }) : file;
  });
}
