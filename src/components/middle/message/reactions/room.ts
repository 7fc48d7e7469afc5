import '../../../../actions/reactions/dialogs';

export { default as ReactionPicker } from './ReactionPicker';
export { default as ReactorListModal } from './ReactorListModal';
