export { default as CustomEmojiSetsModal } from './CustomEmojiSetsModal';
export { default as StickerSetModal } from './StickerSetModal';
