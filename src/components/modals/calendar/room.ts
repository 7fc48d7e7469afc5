import '../../../actions/search/messagesByDate';

export { default as CalendarModal } from './CalendarModal';
export { default as HistoryCalendar } from './HistoryCalendar';
