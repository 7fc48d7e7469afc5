/**
 * Holds fixed texts for the sample chats: tips about using the app, and messages in German,
 * Spanish, French and Russian, each paired with its English translation. There is no logic here.
 * The two halves of a pair have to say the same, so whoever edits an `original` must adapt its
 * `english` too.
 */
export const TIPS = [
  'Alt and an arrow key lead to the next chat, Ctrl, Shift and a digit to a folder.',
  'Two stars on each side make a text bold, two underscores make it italic.',
  'Set a passcode in the settings, and Ctrl, Shift and L lock the window.',
];

/** Messages in other languages, with their translations. */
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
