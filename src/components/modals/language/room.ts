export { default as ChatLanguageModal } from './ChatLanguageModal';
