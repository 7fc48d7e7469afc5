// Screens and dialogs of this bundle. Each must be exported under its own name.
import '../../../actions/signedIn';

export { default as Main } from '../Main';
export { default as LockScreen } from '../screens/LockScreen';
