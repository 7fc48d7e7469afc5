import './polls';
import './transcription';
import './translations';
import './views';
import './sponsored';
import './links';
