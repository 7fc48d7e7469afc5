import Vexel, { useTranslateFunction } from '../../framework';
import Button from './Button';
import Icon from './Icon';
import './ShowMoreButton.scss';

type OwnProps = {
  count: number;
  itemName: string;
  itemPluralName?: string;
  isLoading?: boolean;
  onClick: (event: MouseEvent) => void;
};

const ShowMoreButton = ({ count, itemName, itemPluralName = `${itemName}s`, isLoading, onClick }: OwnProps) => {
  const { isRtl } = useTranslateFunction();

  return (
    <Button
      className="ShowMoreButton"
      color="translucent"
      size="smaller"
      isText
      isLoading={isLoading}
      isRtl={isRtl}
      onClick={onClick}
    >
      <Icon name="down" />
      {`Show ${count} more ${count === 1 ? itemName : itemPluralName}`}
    </Button>
  );
};

export default ShowMoreButton;
