/*
 * Runs the modules with the user actions and joins their payload types into one.
 */
import './people';
import './contacts';
import './profilePhotos';
import type { ContactActions } from './contacts';
import type { PeopleActions } from './people';
import type { ProfilePhotoActions } from './profilePhotos';

export interface UserActions extends PeopleActions, ContactActions, ProfilePhotoActions {}
