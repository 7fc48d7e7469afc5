import { Api } from '../schema';

/** ISO code, English name, calling code, and how the rest of a number is grouped. */
const ROWS = `
AR Argentina 54
AU Australia 61 XXX XXX XXX
AT Austria 43
BE Belgium 32 XXX XX XX XX
BR Brazil 55 XX XXXXX XXXX
CA Canada 1 XXX XXX XXXX
CL Chile 56 X XXXX XXXX
CN China 86 XXX XXXX XXXX
CO Colombia 57 XXX XXX XXXX
CZ Czech_Republic 420 XXX XXX XXX
DK Denmark 45 XXXX XXXX
EG Egypt 20 XX XXXX XXXX
FI Finland 358
FR France 33 X XX XX XX XX
DE Germany 49 XXX XXXXXXXX
GR Greece 30 XXX XXX XXXX
HU Hungary 36 XXX XXX XXX
IN India 91 XXXXX XXXXX
ID Indonesia 62 XXX XXXX XXXX
IE Ireland 353 XX XXX XXXX
IL Israel 972 XX XXX XXXX
IT Italy 39 XXX XXX XXXX
JP Japan 81 XX XXXX XXXX
KE Kenya 254 XXX XXX XXX
KR South_Korea 82 XX XXXX XXXX
MX Mexico 52
NL Netherlands 31 X XX XX XX XX
NZ New_Zealand 64
NG Nigeria 234 XX XXXX XXXX
NO Norway 47 XXXX XXXX
PL Poland 48 XXX XXX XXX
PT Portugal 351 XXX XXX XXX
RO Romania 40 XXX XXX XXX
SA Saudi_Arabia 966 XX XXX XXXX
SG Singapore 65 XXXX XXXX
ZA South_Africa 27 XX XXX XXXX
ES Spain 34 XXX XXX XXX
SE Sweden 46 XX XXX XXXX
CH Switzerland 41 XX XXX XXXX
TH Thailand 66 X XXXX XXXX
TR Turkey 90 XXX XXX XXXX
UA Ukraine 380 XX XXX XX XX
AE United_Arab_Emirates 971 XX XXX XXXX
GB United_Kingdom 44 XXXX XXXXXX
US United_States 1 XXX XXX XXXX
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
            patterns: groups.length ? [groups.join(' ')] : undefined,
          }),
        ],
      });
    });
  // Each language has a list of its own.
  return new Api.help.CountriesList({ countries, hash: Number.parseInt(langCode, 36) });
}
