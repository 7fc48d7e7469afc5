import Vexel from '../../framework';
import { withGlobal } from '../../global';

type StateProps = { authState?: string };

const Auth = ({ authState }: StateProps) => <main className="Auth">{authState}</main>;

export default withGlobal(({ authState }): StateProps => ({ authState }))(Auth);
