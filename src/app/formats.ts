// Everything that turns dates, durations, numbers, names and phone numbers into the texts that screens show.
export * from '../shared/formats/dateFormats';
export * from '../shared/formats/dateQueries';
export * from '../shared/formats/durationFormats';
export * from '../shared/formats/initials';
export * from '../shared/formats/numberFormats';
export * from '../shared/formats/phoneNumbers';
