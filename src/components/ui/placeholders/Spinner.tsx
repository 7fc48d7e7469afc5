/*
 * Turns its props into class names on the outer of two nested `div` elements, without any state:
 * no `color` means blue, and a `backgroundColor` of 'dark' adds both `with-background` and
 * `bg-dark`.
 */
import Vexel from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import './Spinner.scss';

export type SpinnerColor = 'blue' | 'white' | 'black' | 'green' | 'gray' | 'yellow';

type OwnProps = {
  color?: SpinnerColor;
  backgroundColor?: 'dark' | 'light';
  className?: string;
};

/** The size comes from the CSS variable `--spinner-size`. */
const Spinner = ({ color = 'blue', backgroundColor, className }: OwnProps) => (
  <div
    className={joinClassNames(
      'Spinner',
      className,
      color,
      backgroundColor && 'with-background',
      backgroundColor && `bg-${backgroundColor}`,
    )}
  >
    <div className="Spinner__inner" />
  </div>
);

export default Spinner;
