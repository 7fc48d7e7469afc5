// Screens and modals that load with this bundle: export each under its name.
import '../../../actions/users/profilePhotos';

export { default as AuthCode } from '../../auth/AuthCode';
export { default as AuthPassword } from '../../auth/AuthPassword';
export { default as AuthRegister } from '../../auth/AuthRegister';
