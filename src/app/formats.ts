// Everything that turns dates, durations, numbers, names and phone numbers into the texts that screens show.
export * from '../shared/dateFormats';
export * from '../shared/dateQueries';
export * from '../shared/durationFormats';
export * from '../shared/initials';
export * from '../shared/numberFormats';
export * from '../shared/phoneNumbers';
