// First of all, so that nothing can fail unseen.
import './app/errorHandler';
// Before the other followers of this tab's role.
import './app/apiConnector';
import './app/session';
import './global/actions';
import './styles/index.scss';
import App from './components/App';
import Vexel, { queueMutateTask, render } from './framework';
import { getActions } from './global';

getActions().initShared();
getActions().init();
getActions().initApi();
queueMutateTask(() => render(<App />, document.getElementById('root')!));
