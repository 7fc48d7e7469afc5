export {
  cancelMediaProgress,
  fetchMedia,
  getMediaFromMemory,
  getProgressiveUrl,
  holdMedia,
  type MediaProgressCallback,
  removeMediaProgressCallback,
  startStreaming,
} from './mediaLoader';
export { answerMediaParts } from './mediaParts';
export { resizeImage, scaleImage } from './scaleImage';
