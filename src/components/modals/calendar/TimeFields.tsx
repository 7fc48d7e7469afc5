import Vexel, { type ElementEvent, memo, useStableCallback, useState, useTranslateFunction } from '../../../framework';

type OwnProps = {
  date: Date;
  onChange: (hours?: number, minutes?: number) => void;
  /** Until then the time may be one that cannot be chosen, such as 2:00 on the way to 20:00. */
  onEnd: () => void;
};

type Field = 'hours' | 'minutes';

const MAX_VALUES = { hours: 23, minutes: 59 };
const LABELS = { hours: 'The hour', minutes: 'The minute' };

/** The time of day. What is typed goes on with the digits that are there, so that "1" and "5" make 15. */
const TimeFields = ({ date, onChange, onEnd }: OwnProps) => {
  const translate = useTranslateFunction();
  const [emptyField, setEmptyField] = useState<Field | undefined>(undefined);

  function handleInput(field: Field, { currentTarget }: ElementEvent<HTMLInputElement>) {
    const digits = currentTarget.value.replace(/\D/g, '');
    setEmptyField(digits ? undefined : field);
    if (!digits) return;

    const value = Math.min(Number(digits), MAX_VALUES[field]);
    if (field === 'hours') onChange(value);
    else onChange(undefined, value);
  }

  // What is typed next replaces what is there.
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
    // Hours come first in every language.
    <div className="TimeFields input-group" dir="ltr">
      {renderField('hours')}:{renderField('minutes')}
    </div>
  );
};

export default memo(TimeFields);
