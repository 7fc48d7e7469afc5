import { Api } from '../../schema';
import { listCountries } from '../../world/countries';
import type { On } from '../registry';

export function addCountryMethods(on: On): void {
  on(Api.help.GetNearestDc, () => new Api.NearestDc({ country: 'US' }));

  on(Api.help.GetCountriesList, ({ langCode, hash }, { caller, world }) => {
    // Clients ask for the countries at each start and after each change of their language.
    caller.key.langCode = langCode;
    world.keys.changed(`${caller.dc.id}/${caller.key.id}`);

    const list = listCountries(langCode);
    return hash === list.hash ? new Api.help.CountriesListNotModified() : list;
  });
}
