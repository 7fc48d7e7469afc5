import './selecting';
import './forwarding';
import './clipboard';
import './downloads';
