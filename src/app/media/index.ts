export {
  cancelMediaProgress,
  fetchMedia,
  getMediaFromMemory,
  getProgressiveUrl,
  type MediaProgressCallback,
  removeMediaProgressCallback,
  startStreaming,
} from './mediaLoader';
export { answerMediaParts } from './mediaParts';
export { resizeImage, scaleImage } from './scaleImage';
