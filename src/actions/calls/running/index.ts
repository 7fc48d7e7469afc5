// Everything that a call needs while it runs. Loads with the screens of calls.
import './phoneCalls';
import './phoneCallUpdates';
import './joining';
import './participating';
import './groupCallUpdates';
import './ending';
