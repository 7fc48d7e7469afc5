import './title';
import './onlineStatus';
import './appVersion';
