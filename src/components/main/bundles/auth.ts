// Screens and dialogs of this bundle. Each must be exported under its own name.
import '../../../actions/users/profilePhotos';

export { default as AuthCode } from '../../auth/AuthCode';
export { default as AuthPassword } from '../../auth/AuthPassword';
export { default as AuthRegister } from '../../auth/AuthRegister';
export { default as LinkSignInPrompt } from '../../auth/LinkSignInPrompt';
