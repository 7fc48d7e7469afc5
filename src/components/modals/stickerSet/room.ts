export { default as StickerSetModal } from './StickerSetModal';
