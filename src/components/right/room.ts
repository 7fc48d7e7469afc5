import '../../actions/management/members';
import '../../actions/messages/pollResults';
import '../../actions/ui/rightColumn';

export { default as RightColumn } from './RightColumn';
