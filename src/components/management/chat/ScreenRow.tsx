import Vexel, { useTranslateFunction } from '../../../framework';
import type { ManagementScreens } from '../../../shared/enums';
import type { IconName } from '../../../shared/types';
import ListItem from '../../ui/lists/ListItem';

type OwnProps = {
  icon: IconName;
  /** The key of its text. */
  title: string;
  value?: string;
  screen: ManagementScreens;
  isDisabled?: boolean;
  onSelect: (screen: ManagementScreens) => void;
};

/** Leads to another screen, and tells how things stand there. */
const ScreenRow = ({ icon, title, value, screen, isDisabled, onSelect }: OwnProps) => (
  <ListItem
    icon={icon}
    multiline
    disabled={isDisabled}
    clickArg={screen}
    onClick={(_event, clicked) => onSelect(clicked)}
  >
    <span className="title">{useTranslateFunction()(title)}</span>
    {value !== undefined && <span className="subtitle">{value}</span>}
  </ListItem>
);

export default ScreenRow;
