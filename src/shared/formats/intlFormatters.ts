// Creating a formatter takes a hundred times as long as using it.
export const getDateFormatter = keepByArgs(
  (locale: string, options: Intl.DateTimeFormatOptions) => new Intl.DateTimeFormat(locale, options),
  // A formatter keeps the time zone in which it was made, but the user may travel.
  () => new Date().getTimezoneOffset(),
);
export const getNumberFormatter = keepByArgs(
  (locale: string, options: Intl.NumberFormatOptions) => new Intl.NumberFormat(locale, options),
);
export const getListFormatter = keepByArgs(
  (locale: string, options: Intl.ListFormatOptions) => new Intl.ListFormat(locale, options),
);

function keepByArgs<Options, Formatter>(
  make: (locale: string, options: Options) => Formatter,
  getSurroundings?: () => unknown,
) {
  const formatters = new Map<string, Formatter>();
  return (locale: string, options: Options): Formatter => {
    const name = JSON.stringify([locale, options, getSurroundings?.()]);
    let formatter = formatters.get(name);
    if (!formatter) {
      formatter = make(locale, options);
      formatters.set(name, formatter);
    }
    return formatter;
  };
}
