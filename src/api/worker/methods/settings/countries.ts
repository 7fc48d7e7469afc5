/*
 * Loads the countries and sorts them by name into two lists, one for picking a phone code and one
 * for picking a country.
 */
import type { AppCountry, AppCountryList } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppCountry } from '../../builders/settings';
import { invokeRequest } from '../../client';

export async function fetchCountryList({
  langCode = 'en',
}: {
  langCode?: string;
} = {}): Promise<AppCountryList | undefined> {
  const answer = await invokeRequest(new Api.help.GetCountriesList({ langCode, hash: 0 }));
  if (!(answer instanceof Api.help.CountriesList)) return undefined;

  // A country with two phone codes becomes a group of two entries. `phoneCodes` keeps both, while
  // `general` takes the first of each group.
  const countries = answer.countries
    .filter(({ hidden }) => !hidden)
    .map((country) => country.countryCodes.map((code) => toAppCountry(country, code)));
  return {
    phoneCodes: countries.flat().sort(compareNames),
    general: countries.flatMap((entries) => entries.slice(0, 1)).sort(compareNames),
  };
}

function compareNames(a: AppCountry, b: AppCountry) {
  // Countries without a translated name are sorted by their default name.
  return (a.name ?? a.defaultName).localeCompare(b.name ?? b.defaultName);
}
