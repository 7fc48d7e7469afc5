import '../../actions/management/room';

export { default as Management } from './Management';
