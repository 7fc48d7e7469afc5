/*
 * Writes Ada's private chats, and one between Ben and Clara that she has no part in. Longer chats
 * join generated talk from pastTalk with a scripted ending from one of the about functions;
 * shorter ones are scripted only. planLines receives the two people, the lines and a date counted
 * back from now, which spreads the chats from minutes to days ago. Calls and Ada's notes to
 * herself skip planLines and go to the timeline directly.
 */
import { Api } from '../../schema';
import { userKey } from '../../world/peers';
import { place } from '../../world/posting';
import type { UserRow } from '../../world/types';
import { DAY, HOUR, MINUTE, type Setting } from '../setting';
import { type Line, pastTalk, planLines } from './talk';

export function planPrivateChats(setting: Setting): void {
  const { server, timeline, media, now } = setting;
  const { ada, ben, clara, dev, farah, gus, hana, ivo, june, kofi } = setting.people;

  // The generated lines come first, so the scripted ones end the chat. The counts differ widely,
  // from 220 lines here to 12 with Dev, which gives both long and short histories.
  planLines(setting, [ada, ben], [...pastTalk(setting, [ada, ben], 220), ...aboutTheBoat(setting)], now - 5 * MINUTE);
  planLines(setting, [ada, clara], [...pastTalk(setting, [clara, ada], 45), ...aboutBread(setting)], now - 5 * HOUR);
  planLines(setting, [ada, dev], [...pastTalk(setting, [ada, dev], 12), ...aboutTheBridge(setting)], now - DAY);
  // Eight calls, 23 hours apart, run from 9 days ago to 2 days and 7 hours ago, so the last one
  // comes before the date of the chat with Dev above.
  planCalls(setting, ada, dev, now - 9 * DAY);
  planLines(setting, [ada, hana], [...pastTalk(setting, [hana, ada], 30), ...aboutOwls(setting)], now - 2 * DAY);
  // The people are Ben and Clara, so this chat belongs in their lists and not in Ada's.
  planLines(setting, [ben, clara], [...pastTalk(setting, [ben, clara], 20), ...aboutLamps(setting)], now - 3 * HOUR);

  // Each entry holds the friend, the age of the chat in days, and its lines. The friend has the
  // last word in all five. Kofi and June share a date too, at 5 days.
  const chats: [UserRow, days: number, Line[]][] = [
    // The next two chats have the same date, which shows whether a list with pages leaves one out.
    [
      farah,
      3,
      [
        [farah, 'We need one more alto on Thursday. You hum in the kitchen. I have heard you.'],
        [ada, 'That was the fridge.'],
        [farah, 'Then bring the fridge. Seven sharp, at the old mill!'],
      ],
    ],
    [
      gus,
      3,
      [
        [ada, "The tap drips again. It's in a very steady four-four."],
        [gus, 'Put a sponge under it.'],
        [ada, 'And then?'],
        [gus, 'Then you sleep. And I come on Wednesday.'],
        [gus, 'Morning or afternoon?'],
      ],
    ],
    [
      ivo,
      4,
      [
        [ivo, 'Good evening, Ada. Saturn is up, and my telescope has room for two.'],
        [ada, 'Can you see the rings?'],
        [ivo, 'Clearly. I said "oh" out loud. The neighbors turned on a light.'],
        [ada, "I'll bring tea. How late is too late?"],
        [ivo, 'For Saturn? Nothing before 2 AM is late.'],
      ],
    ],
    [
      kofi,
      5,
      [
        [kofi, 'Passenger of the day: a goose. Boarded at pier 2, left at pier 4, paid nothing.'],
        [ada, 'Did you say anything?'],
        [kofi, '"Mind the gap."'],
        [ada, 'I take the 8:10 tomorrow. Will you ring the bell for me?'],
        [kofi, "For you I'll ring it twice."],
      ],
    ],
    [
      june,
      5,
      [
        [june, 'I need a drawing for the front page. The lighthouse, but cheerful.'],
        [ada, 'How cheerful?'],
        [june, 'Like it just heard good news.'],
        [ada, 'You get it on Friday. Do I get a photo of the bay for my wall?'],
        [june, "Deal. I'm out with the camera tomorrow, and you get the best of it."],
      ],
    ],
  ];
  for (const [friend, days, lines] of chats) planLines(setting, [ada, friend], lines, now - days * DAY);

  // Sender and receiver are both Ada, which makes this her chat with herself.
  const toSelf = { to: userKey(ada.id), senderId: ada.id };
  const text = 'Things to remember: tickets, keys, the good map';
  // The text is a day older than the file, so the file is the newest message in this chat.
  timeline.at(now - 4 * DAY, (date) => place(server.world, { ...toSelf, date, text }));
  timeline.at(now - 3 * DAY, (date) => place(server.world, { ...toSelf, date, media: media.file }));
}

/**
 * A function, because the lines refer to user rows and media that come with the setting. A line is
 * a sender, a text and optional extras. The first line here, as in the other about functions,
 * carries a pause, at the seam between the generated talk and the script.
 */
const aboutTheBoat = ({ people: { ada, ben }, media }: Setting): Line[] => [
  [ben, 'She floats!', { pause: 5 * HOUR }],
  [ben, 'Pickle, on her first evening out. Not a drop inside.', { media: media.views.pickle, liked: '❤' }],
  [ada, 'Look at that light! So the cork worked after all?'],
  [ben, "Cork, tar, and one of my grandmother's hymns.", { liked: '😁' }],
  [ada, 'Whatever keeps you dry. When do I get to see her?'],
  [ben, 'Soon. You, me, a thermos of cocoa, and the lighthouse from the water side?'],
  [ada, "I'm in! I'll bring a blanket and my sketchbook."],
  [ben, 'Everybody who rows, swims or stares at the sea is in here, by the way: https://vx.example/addlist/ByTheWater'],
  [ben, 'The wind is calm on Thursday and on Friday.'],
  [ben, "Which one suits you? I'll save you the dry seat."],
];

/**
 * The recipe is the same attachment that Ada keeps in her own chat and that the sketchbook posts.
 * Ada's reply quotes it, so a new file there needs new words here.
 */
const aboutBread = ({ people: { ada, clara }, media }: Setting): Line[] => [
  [clara, 'You left your scarf on the library steps. It is now on chapter two.', { pause: 9 * HOUR }],
  [ada, 'Does it like the book more than I did?'],
  [clara, "It hasn't complained about the ending."],
  [ada, "Fair. Could you send me the recipe for your bread? I'd like to surprise everybody on Sunday."],
  [clara, 'Here. The last ingredient is the important one.', { media: media.file }],
  [ada, '"Patience, a night of it." I have about an hour.', { liked: '😁' }],
  [clara, 'Then start on Saturday. You can do this, and I can always bring crackers.'],
  [clara, 'What goes with it, honey or salted butter? I have to know by tonight.'],
];

/**
 * The closing line asks for a call, which goes with the calls that planCalls puts into this chat.
 */
const aboutTheBridge = ({ people: { ada, dev } }: Setting): Line[] => [
  [dev, 'Update on the footbridge: it stands.', { pause: 20 * HOUR }],
  [ada, 'The real one?'],
  [dev, 'The one made of spaghetti. It carried 11 pounds. Then it was lunch.', { liked: '🔥' }],
  [ada, 'I want to draw it before you eat the next one.'],
  [dev, "Then call me tonight after six. I'll hold the camera, you hold the pencil."],
];

/**
 * The picture hangs on the line that tells of three owls, and the replies count on that number.
 */
const aboutOwls = ({ people: { ada, hana }, media }: Setting): Line[] => [
  [hana, 'The owls are back in the old oak.', { pause: 11 * HOUR }],
  [hana, 'I waited until the moon was up, and there they were. Three of them.', { media: media.views.owls }],
  [ada, 'Three! Last year there were two.'],
  [hana, 'The third one is very round and very surprised.', { liked: '❤' }],
  [ada, 'I already love the third one.'],
  [hana, "Come along on Sunday night? We don't talk, we just sit. I have a spare pair of binoculars."],
];

/**
 * Takes no media, so this ending is text only.
 */
const aboutLamps = ({ people: { ben, clara } }: Setting): Line[] => [
  [clara, 'Did you take the key to the lamp room?', { pause: 8 * HOUR }],
  [ben, 'I took A key.'],
  [clara, 'And what does it open?'],
  [ben, 'So far, nothing. But I have hope, and eleven more doors.', { liked: '😁' }],
  [clara, 'Bring it at four. I have the label, you have the key, and together we are organized.'],
];

/** Calls in both directions: answered, missed, busy, and with video. */
function planCalls({ server: { world }, timeline }: Setting, one: UserRow, other: UserRow, firstDate: number): void {
  // Only answered calls have a duration; the missed and the busy one go without. The video call is
  // the last of the four.
  const calls = [
    { duration: 245, reason: new Api.PhoneCallDiscardReasonHangup() },
    { reason: new Api.PhoneCallDiscardReasonMissed() },
    { reason: new Api.PhoneCallDiscardReasonBusy() },
    { duration: 3720, video: true, reason: new Api.PhoneCallDiscardReasonHangup() },
  ];
  // The list runs twice, first with one person calling and then with the other. For i = 1 Ada's
  // call to Dev is missed, and for i = 5 Dev's call to Ada is.
  for (const [i, call] of [...calls, ...calls].entries()) {
    const [caller, called] = i < calls.length ? [one, other] : [other, one];
    // The message goes to the person called and is sent by the caller, so the direction of the
    // call follows from the sender.
    const draft = { to: userKey(called.id), senderId: caller.id, action: new Api.MessageActionPhoneCall(call) };
    // A step of 23 hours, not 24, moves each call to an hour earlier in the day than the one
    // before.
    timeline.at(firstDate + i * 23 * HOUR, (date) => place(world, { ...draft, date }));
  }
}
