import { useBundleModule } from '../../app/hooks/useBundleModule';
import Vexel from '../../framework';
import Loading from '../ui/placeholders/Loading';
import type { RightContentProps } from './contents';

/** The screens for whoever manages the chat. Few people ever need them, so they load when they open. */
const ManagementPlace = (props: RightContentProps) => {
  const Management = useBundleModule('management', 'Management');
  return Management ? <Management {...props} /> : <Loading />;
};

export default ManagementPlace;
