/** What people say to each other; enough of it that a long chat does not look copied. */
export const PHRASES = [
  'Morning! Did you see the fog over the harbour?',
  'I left the keys under the blue pot.',
  'Can you send me the recipe from yesterday?',
  'The train is twenty minutes late again.',
  'That would be lovely.',
  'I read the first three chapters last night and could not stop.',
  'Who brings the cake on Saturday?',
  'Let us meet at the corner at half past six.',
  'No, the other one. With the green door.',
  'Ha, exactly what I thought.',
  'Please remind me to call the dentist.',
  'The photos came out better than I expected.',
  'Is there still room in the car?',
  'Two tickets left, I took them both.',
  'I will be there in ten minutes.',
  'Sorry, I was in a meeting all afternoon.',
  'My sister says hello!',
  'The new bakery is worth the walk.',
  'We should do this more often.',
  'Fine by me. Shall I bring something?',
  'It has been raining since Tuesday.',
  'Have a look at https://example.org/garden when you have time.',
  'I think the second version reads better.',
  'The cat is asleep on the keyboard, so this will be short.',
  'Thank you so much for yesterday.',
  'Does anybody know a good plumber?',
  'The lake was cold, but we went in anyway.',
  'You were right about the shoes.',
  'Tomorrow is fine, after lunch.',
  'Wait, is that today?',
  'I have an idea for the balcony.',
  'They close at eight, do they not?',
  'The tomatoes are finally red 🍅',
  'Good night, see you on Monday.',
  'Somebody left an umbrella here.',
  'Let me check the calendar and tell you.',
  'It is a long story. I will tell you over dinner.',
  'Yes!',
  'Not sure yet.',
  'The view from up there is worth every step. We started at seven, had breakfast at the hut, and were back before the storm came in over the ridge.',
];

export const NEWS = [
  'The ferry to the island runs every hour again from Monday.',
  'The old lighthouse opens its doors on Sunday. Entry is free, the stairs are steep.',
  'Storm warning for the coast: winds up to 80 km/h tonight.',
  'The market moves to the north quay for two weeks while the square is repaved.',
  'Forty boats took part in this year’s regatta. The smallest one won.',
  'A seal has been sleeping on pier 4 since Thursday. Please keep your distance.',
  'New bicycle lane along the water: from the station to the beach in nine minutes.',
  'The library now lends out binoculars.',
  'Tonight at nine: music on the harbour wall. Bring a blanket.',
  'The fish hall celebrates its hundredth birthday with soup for everybody.',
];

export const TIPS = [
  'Alt and an arrow key lead to the next chat, Ctrl, Shift and a digit to a folder.',
  'Two stars on each side make a text bold, two underscores make it italic.',
  'Set a passcode in the settings, and Ctrl, Shift and L lock the window.',
];

/** Said by people who write in their own language. */
export const FOREIGN_PHRASES = [
  {
    original: 'Guten Morgen zusammen! Wer kommt heute Nachmittag mit an den See? Das Wasser ist noch warm genug.',
    english: 'Good morning, everybody! Who is coming to the lake this afternoon? The water is still warm enough.',
  },
  {
    original: 'Mañana llevo pan recién hecho y un poco de queso. ¿Alguien puede traer los platos?',
    english: 'Tomorrow I am bringing fresh bread and a little cheese. Can somebody bring the plates?',
  },
  {
    original: "J'ai retrouvé les photos de notre dernière promenade, elles sont magnifiques.",
    english: 'I have found the photos of our last walk again, and they are magnificent.',
  },
  {
    original: 'Добрый вечер! Автобус опоздал на двадцать минут, начинайте ужинать без меня.',
    english: 'Good evening! The bus was twenty minutes late, so begin the dinner without me.',
  },
];
