import '../../actions/messages/pollResults';

export { default as RightColumn } from './RightColumn';
