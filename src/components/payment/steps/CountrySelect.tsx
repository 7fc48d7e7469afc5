import Vexel, { type ElementEvent, memo, useStableCallback, useTranslateFunction } from '../../../framework';
import type { AppCountry } from '../../../shared/types';
import Select from '../../ui/fields/Select';

type OwnProps = {
  id: string;
  countries: readonly AppCountry[];
  /** What of a country is its value. */
  valueKey: 'iso2' | 'defaultName';
  value: string;
  error?: string;
  autoComplete: string;
  onChoose: (country: AppCountry) => void;
};

/** Draws its many options only when the choice changes, not with every letter that is typed beside it. */
const CountrySelect = ({ id, countries, valueKey, value, error, autoComplete, onChoose }: OwnProps) => {
  const translate = useTranslateFunction();

  const handleChange = useStableCallback(({ currentTarget }: ElementEvent<HTMLSelectElement>) => {
    const country = countries.find((entry) => entry[valueKey] === currentTarget.value);
    if (country) onChoose(country);
  });

  return (
    <Select
      id={id}
      label={translate('PaymentShippingCountry')}
      value={value}
      hasArrow
      error={error}
      autoComplete={autoComplete}
      onChange={handleChange}
    >
      {/* Else the first country would seem to be chosen. */}
      <option value="" disabled />
      {countries.map((country) => (
        <option key={country.iso2} value={country[valueKey]}>
          {country.name || country.defaultName}
        </option>
      ))}
    </Select>
  );
};

export default memo(CountrySelect);
