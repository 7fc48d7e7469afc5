/**
 * The pictures by which both sides of a call see that nobody stands between them. Four of them stand for a key, so their
 * order never changes: other clients show what stands at the same place.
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

/** Where each of them begins, and the end. */
export const callKeyEmojiOffsets: readonly number[] = [
  ...Array.from(EMOJIS.matchAll(/./gu), ({ index }) => index),
  EMOJIS.length,
];
