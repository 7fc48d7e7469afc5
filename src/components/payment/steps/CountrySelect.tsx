import Vexel, { type ElementEvent, memo, useStableCallback, useTranslateFunction } from '../../../framework';
import type { AppCountry } from '../../../shared/types';
import Select from '../../ui/fields/Select';

type OwnProps = {
  id: string;
  countries: readonly AppCountry[];
  /** The field of a country that is used as the value. */
  valueKey: 'iso2' | 'defaultName';
  value: string;
  error?: string;
  autoComplete: string;
  onChoose: (country: AppCountry) => void;
};

/** This is a separate component so that its many options aren't rendered again for each typed letter. */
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
      {/* Without this option, the first country would look selected. */}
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
