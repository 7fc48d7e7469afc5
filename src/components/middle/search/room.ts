import '../../../actions/search/chatMessages';

export { default as MobileSearch } from './MobileSearch';
