// Screens that load with this bundle: export each under its name.
import '../../../actions/calls/running';
