export {
  cancelMediaProgress,
  fetchMedia,
  getMediaFromMemory,
  getProgressiveUrl,
  type MediaProgressCallback,
  removeMediaProgressCallback,
} from './mediaLoader';
export { answerMediaParts } from './mediaParts';
