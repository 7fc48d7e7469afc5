import { Api } from '../schema';

/**
 * Each row has the country's ISO code, its English name, its calling code, and the lengths of the groups into which the
 * rest of a phone number is divided.
 */
const ROWS = `
AR Argentina 54
AU Australia 61 3 3 3
AT Austria 43
BE Belgium 32 3 2 2 2
BR Brazil 55 2 5 4
CA Canada 1 3 3 4
CL Chile 56 1 4 4
CN China 86 3 4 4
CO Colombia 57 3 3 4
CZ Czech_Republic 420 3 3 3
DK Denmark 45 4 4
EG Egypt 20 2 4 4
FI Finland 358
FR France 33 1 2 2 2 2
DE Germany 49 3 8
GR Greece 30 3 3 4
HU Hungary 36 3 3 3
IN India 91 5 5
ID Indonesia 62 3 4 4
IE Ireland 353 2 3 4
IL Israel 972 2 3 4
IT Italy 39 3 3 4
JP Japan 81 2 4 4
KE Kenya 254 3 3 3
KR South_Korea 82 2 4 4
MX Mexico 52
NL Netherlands 31 1 2 2 2 2
NZ New_Zealand 64
NG Nigeria 234 2 4 4
NO Norway 47 4 4
PL Poland 48 3 3 3
PT Portugal 351 3 3 3
RO Romania 40 3 3 3
SA Saudi_Arabia 966 2 3 4
SG Singapore 65 4 4
ZA South_Africa 27 2 3 4
ES Spain 34 3 3 3
SE Sweden 46 2 3 4
CH Switzerland 41 2 3 4
TH Thailand 66 1 4 4
TR Turkey 90 3 3 4
UA Ukraine 380 2 3 2 2
AE United_Arab_Emirates 971 2 3 4
GB United_Kingdom 44 4 6
US United_States 1 3 3 4
VN Vietnam 84
`;

const CANADIAN_PREFIXES = ['204', '226', '236', '250', '306', '403', '416', '514', '604', '613', '647', '778', '902'];

export function listCountries(langCode: string) {
  const names = new Intl.DisplayNames(langCode, { type: 'region' });
  const countries = ROWS.trim()
    .split('\n')
    .map((row) => {
      const [iso2, name, countryCode, ...groups] = row.split(' ');
      return new Api.help.Country({
        iso2,
        name: names.of(iso2),
        defaultName: name.replaceAll('_', ' '),
        countryCodes: [
          new Api.help.CountryCode({
            countryCode,
            prefixes: iso2 === 'CA' ? CANADIAN_PREFIXES : undefined,
            patterns: groups.length ? [groups.map((length) => 'X'.repeat(Number(length))).join(' ')] : undefined,
          }),
        ],
      });
    });
  // The number tells clients whether their list is current. It differs between languages.
  return new Api.help.CountriesList({ countries, hash: Number.parseInt(langCode, 36) });
}
