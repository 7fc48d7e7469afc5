import '../../../actions/chats/reports';

export { default as ReportModal } from './ReportModal';
