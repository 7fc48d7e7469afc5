// All code that is needed while a call is running. Loads together with the components of calls.
import './phoneCalls';
import './phoneCallUpdates';
import './joining';
import './participating';
import './groupCallUpdates';
import './ending';
