import './people';
import './contacts';
import './profilePhotos';
