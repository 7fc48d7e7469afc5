import Vexel, { useTranslateFunction } from '../../../framework';
import type { ManagementScreens } from '../../../shared/enums';
import type { IconName } from '../../../shared/types';
import ListItem from '../../ui/lists/ListItem';

type OwnProps = {
  icon: IconName;
  /** The language key of the text. */
  title: string;
  value?: string;
  screen: ManagementScreens;
  isDisabled?: boolean;
  onSelect: (screen: ManagementScreens) => void;
};

/** A row that opens another screen and shows the current value of its setting. */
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
