import type { IconName } from '../../../../../shared/types';

const DEFAULT_COLOR = '#008df2';

/** The keys are whole types, such as "travel/hotel", or their first parts. */
const VENUE_COLORS = makeTable({
  'building/medical': '#43b3f4',
  'building/gym': '#43b3f4',
  'education/cafeteria': '#f7943f',
  'travel/bedandbreakfast': '#9987ff',
  'travel/hotel': '#9987ff',
  'travel/hostel': '#9987ff',
  'travel/resort': '#9987ff',
  'travel/hotel_bar': '#e56dd6',
  arts_entertainment: '#e56dd6',
  building: '#6e81b2',
  education: '#a57348',
  event: '#959595',
  food: '#f7943f',
  home: '#00aeef',
  nightlife: '#e56dd6',
  parks_outdoors: '#6cc039',
  shops: '#ffb300',
  travel: '#1c9fff',
  work: '#ad7854',
});

const OTHER_COLORS = [
  '#e56cd5',
  '#f89440',
  '#9986ff',
  '#44b3f5',
  '#6dc139',
  '#ff5d5a',
  '#f87aad',
  '#6e82b3',
  '#f5ba21',
];

const VENUE_ICONS = makeTable<IconName>({
  arts_entertainment: 'video',
  event: 'calendar',
  food: 'eats',
  nightlife: 'smile',
  parks_outdoors: 'animals',
  shops: 'cart',
  travel: 'car',
});

export function getVenueColor(venueType: string) {
  if (!venueType) return DEFAULT_COLOR;
  return VENUE_COLORS.get(venueType) ?? VENUE_COLORS.get(getFirstPart(venueType)) ?? pickColor(venueType);
}

export function getVenueIcon(venueType: string) {
  return VENUE_ICONS.get(getFirstPart(venueType));
}

function getFirstPart(venueType: string) {
  return venueType.split('/')[0];
}

/** Always returns the same colour for the same type. */
function pickColor(venueType: string) {
  let hash = 0;
  for (let i = 0; i < venueType.length; i++) hash = (hash * 31 + venueType.charCodeAt(i)) | 0;
  return OTHER_COLORS[Math.abs(hash) % OTHER_COLORS.length];
}

/** Types come from other people. A plain object would also have inherited keys, such as "constructor". */
function makeTable<Value>(values: Record<string, Value>): ReadonlyMap<string, Value> {
  return new Map(Object.entries(values));
}
