import './inviteLinks';
import './publicLinks';
import './rights';
