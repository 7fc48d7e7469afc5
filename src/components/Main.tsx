import Vexel from '../framework';
import { withGlobal } from '../global';

type StateProps = { authState?: string };

const Main = ({ authState }: StateProps) => <main>{authState}</main>;

export default withGlobal(({ authState }): StateProps => ({ authState }))(Main);
