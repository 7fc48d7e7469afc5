import '../../../actions/messages/attachmentSettings';

export { default as AttachmentModal } from './AttachmentModal';
export { default as DropArea } from './DropArea';
