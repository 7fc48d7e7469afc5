import '../../../actions/ui/mapModal';

export { default as MapModal } from './MapModal';
