/*
 * Renders a button that tells how many more items can be shown, and leaves the loading itself to
 * `onClick`.
 */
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

/**
 * The plural defaults to the name with an "s", so irregular nouns need `itemPluralName`. A count
 * of 1 takes the singular, while 0 takes the plural.
 */
const ShowMoreButton = ({ count, itemName, itemPluralName = `${itemName}s`, isLoading, onClick }: OwnProps) => {
  const translate = useTranslateFunction();

  return (
    <Button
      className="ShowMoreButton"
      color="translucent"
      size="smaller"
      isText
      isLoading={isLoading}
      isRtl={translate.isRtl}
      onClick={onClick}
    >
      <Icon name="down" />
      {translate(`Show %d more ${count === 1 ? itemName : itemPluralName}`, count)}
    </Button>
  );
};

export default ShowMoreButton;
