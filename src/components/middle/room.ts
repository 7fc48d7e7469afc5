export { default as OpenChat } from './column/OpenChat';
