/*
 * Shows a gray spinner while the tab's state says that inline bots are loading, and renders
 * nothing otherwise; the flag comes from the global state, not from a parent.
 */
import Vexel, { memo } from '../../../../framework';
import { withGlobal } from '../../../../global';
import { selectTabRecord } from '../../../../global/selectors';
import Spinner from '../../../ui/placeholders/Spinner';
import './InlineBotSpinner.scss';

type StateProps = { isLoading: boolean };

const InlineBotSpinner = ({ isLoading }: StateProps) =>
  isLoading ? <Spinner className="InlineBotSpinner" color="gray" /> : undefined;

export default memo(
  withGlobal((global): StateProps => ({ isLoading: selectTabRecord(global).inlineBots.isLoading }))(InlineBotSpinner),
);
