import '../../../actions/users/newContact';

export { default as NewContactModal } from './NewContactModal';
