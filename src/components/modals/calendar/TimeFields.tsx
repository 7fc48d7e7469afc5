import Vexel, { type ElementEvent, memo, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { toPlainDigits } from '../../ui/fields/plainDigits';

type OwnProps = {
  date: Date;
  onChange: (hours?: number, minutes?: number) => void;
  /**
   * Called when the input is complete. Before that, the time may
   * be outside of the limits, such as 2:00 while "20:00" is typed.
   */
  onEnd: () => void;
};

type Field = 'hours' | 'minutes';

const MAX_VALUES = { hours: 23, minutes: 59 };
const LABELS = { hours: 'The hour', minutes: 'The minute' };

/** The fields for hours and minutes. A typed digit is added to the present ones, so "1" and "5" become 15. */
const TimeFields = ({ date, onChange, onEnd }: OwnProps) => {
  const translate = useTranslateFunction();
  const [emptyField, setEmptyField] = useState<Field | undefined>(undefined);

  function handleInput(field: Field, { currentTarget }: ElementEvent<HTMLInputElement>) {
    const digits = toPlainDigits(currentTarget.value).replace(/\D/g, '');
    setEmptyField(digits ? undefined : field);
    if (!digits) return;

    const value = Math.min(Number(digits), MAX_VALUES[field]);
    if (field === 'hours') onChange(value);
    else onChange(undefined, value);
  }

  // The text is selected, so that the next digit replaces it.
  const selectAll = ({ currentTarget }: ElementEvent<HTMLInputElement>) => currentTarget.select();

  const handleBlur = useStableCallback(() => {
    setEmptyField(undefined);
    onEnd();
  });

  function renderField(field: Field) {
    const value = field === 'hours' ? date.getHours() : date.getMinutes();
    return (
      <input
        className="form-control"
        type="text"
        inputMode="decimal"
        autoComplete="off"
        aria-label={translate(LABELS[field])}
        value={emptyField === field ? '' : String(value).padStart(2, '0')}
        vexelExperimentControlled
        onInput={(event) => handleInput(field, event)}
        onFocus={selectAll}
        onClick={selectAll}
        onBlur={handleBlur}
      />
    );
  }

  return (
    // Hours come before minutes in all languages.
    <div className="TimeFields input-group" dir="ltr">
      {renderField('hours')}:{renderField('minutes')}
    </div>
  );
};

export default memo(TimeFields);
