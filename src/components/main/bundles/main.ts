// Screens and modals that load with this bundle: export each under its name.
import '../../../actions/signedIn';

export { default as Main } from '../Main';
export { default as LockScreen } from '../screens/LockScreen';
