import './inviteLinks';
import './publicLinks';
