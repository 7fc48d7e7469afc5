/**
 * Both sides of a call compare four of these emoji, in order to notice an interception. Each is chosen by its index, so
 * the order must never change: other clients have the same list.
 */
const EMOJIS = [
  '⌚⏰☔☕⚓⚡⚽⛵🐀🐁🐂🐃🐄🐅🐆🐇🐈🐉🐊🐋🐌🐍🐎🐏🐐🐑🐒🐓',
  '🐔🐕🐖🐗🐘🐙🐚🐛🐜🐝🐞🐟🐠🐡🐢🐣🐤🐥🐦🐧🐨🐩🐪🐫🐬🐭🐮🐯',
  '🐰🐱🐲🐳🐴🐵🐶🐷🐸🐹🐺🐻🐼🐽🐾🌰🌱🌲🌳🌴🌵🌷🌸🌹🌺🌻🌼🌽',
  '🌾🌿🍀🍁🍂🍃🍄🍅🍆🍇🍈🍉🍊🍋🍌🍍🍎🍏🍐🍑🍒🍓🍔🍕🍖🍗🍘🍙',
  '🍚🍛🍜🍝🍞🍟🍠🍡🍢🍣🍤🍥🍦🍧🍨🍩🍪🍫🍬🍭🍮🍯🍰🍱🍲🍳🍴🍵',
  '🍶🍷🍸🍹🍺🍻🍼🎀🎁🎂🎃🎄🎆🎇🎈🎉🎊🎋🎌🎍🎎🎏🎐🎑🎒🎓🎠🎡',
  '🎢🎣🎤🎥🎦🎧🎨🎩🎪🎫🎬🎭🎮🎯🎰🎲🎳🎴🎵🎶🎷🎸🎹🎺🎻🎼🎽🎾',
  '🎿🚀🚁🚂🚃🚄🚅🚆🚇🚈🚉🚊🚋🚌🚍🚎🚏🚐🚑🚒🚓🚔🚕🚖🚗🚘🚙🚚',
  '🚛🚜🚝🚞🚟🚠🚡🚢🦁🦂🦃🦄🦅🦆🦇🦈🦉🦊🦋🦌🦍🦎🦏🦐🦑🥐🥑🥒',
  '🥓🥔🥕🥖🥗🥘🥙🥚🥛🥜🥝🥞💡💎💣💰📌📎📐📚📞📡📢📦📫📮📷📺',
  '📻🔋🔍🔑🔒🔔🔥🔦🔨🔩🔪🔫🔬🔭🔮🗻🗼🗽🗿😀😂😇😈😉😊😋😍😎',
  '😏😐😔😘😛😜😡😢😨😪😭😱😲😴😵😷👑👒👓👔👕👖👗👙👜',
].join('');

export const callKeyEmojiTable: readonly number[] = EMOJIS.split('').map((unit) => unit.charCodeAt(0));

/** The index at which each emoji begins in the table, and the end of the table. */
export const callKeyEmojiOffsets: readonly number[] = [
  ...Array.from(EMOJIS.matchAll(/./gu), ({ index }) => index),
  EMOJIS.length,
];
