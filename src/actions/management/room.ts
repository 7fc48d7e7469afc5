import './chatPhotos';
import './chatSettings';
import './discussionGroups';
import './inviteLinks';
import './publicLinks';
import './rights';
