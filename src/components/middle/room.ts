import '../../actions/reactions';

export { default as OpenChat } from './column/OpenChat';
