export { default as ChatDialog } from './ChatDialog';
