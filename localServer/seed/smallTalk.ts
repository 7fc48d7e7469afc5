/** Short conversations between two people, who take turns. */
const EXCHANGES = [
  ['Did you see the fog this morning?', "I couldn't see my own shoes.", 'The gulls were walking to work.'],
  ['Is the green umbrella yours?', 'Yes! Where was it?', 'On the bus. The driver says hi.'],
  ['Coffee at ten?', "Make it half past and I'll bring muffins.", 'Half past it is.'],
  ['I finally finished the puzzle.', 'All thousand pieces?', "Nine hundred ninety-nine. The cat isn't talking."],
  ['Can I borrow your ladder this weekend?', 'Sure, it lives behind the shed.'],
  ['The new bakery is worth the walk.', 'What should I get?', 'The one with cardamom. Get two.'],
  ['My phone says nine thousand steps. My feet say more.', 'Trust the feet.'],
  ['Do you know a good plumber?', 'My cousin. He hums while he works, though.', "As long as he's on key."],
  ['The train is twenty minutes late.', "Then I'll stay in bed for nineteen."],
  ['I painted the kitchen.', 'What color?', "It's called Quiet Butter.", "I'd eat in there."],
  ['Did you water the plants?', 'Twice. Was that too much?', "They'll learn to swim."],
  ['What was that song last night?', 'The one that goes da, da, dum?', "That's all of them."],
  ['I have two tickets for Friday.', "Who's playing?", 'Does it matter?', "Not really. I'm in."],
  ['Is the lake warm enough yet?', 'For ducks, yes.'],
  ['Thank you for dinner!', 'Thank you for doing the dishes.'],
  ['The tomatoes are finally red 🍅', 'All of them?', 'Both of them.'],
  ['Are you home? I found the good cheese.', "I'm home now."],
  ['How did the interview go?', 'They laughed at my jokes. All three of them.', "Then it's yours."],
  ['Somebody left a single glove on our fence.', 'Left or right?', 'Right.', "Then it's mine. Long story."],
  ['Have you seen the new benches? https://example.org/garden', 'I sat on all four. The second one wins.'],
  ['Which shoes for tomorrow?', 'The ones that already have mud on them.'],
  ['I made too much soup.', "There's no such thing.", "I'll leave a jar at your door."],
  ['Did the package come?', 'It did, and the neighbors have it.', 'Which neighbors?', "That's the fun part."],
  ['The dentist says I have the teeth of a much younger person.', 'Give them back.'],
  ["I'm at the library. Want anything?", 'Something with a map in the front.'],
  ['Can you hear the frogs from your place?', "I can't hear anything but the frogs."],
  ['Movie tonight?', 'Only if nobody dies.', 'One dog gets a bath.', "I'll risk it."],
  ['I cut my own hair.', 'On purpose?'],
  ['Does the bus still stop at the mill?', 'If you wave like you mean it.'],
  ['You were right about the shoes.', 'Say that again, slowly.'],
  ['My sister says hello.', 'Tell her the boots still fit!'],
  ['I planted garlic.', "Now we'll never get rid of you.", 'That was the plan.'],
  ['Did you sleep?', 'From two to three, like a baby.'],
  ['The power was out for an hour.', 'What did you do?', 'I talked to my family. They seem nice.'],
  ['Any plans for the long weekend?', 'A hammock, and then a different hammock.'],
  ['I can bring chairs.', 'How many?', 'How many people are we?', 'Fewer than that, but bring them.'],
  ['What rhymes with "orange"?', 'Is this for the birthday card?', 'Maybe.', 'Go with "apple".'],
  ['The cat brought me a leaf.', 'She loves you.', 'She brought it to my pillow.', 'She loves you a lot.'],
  ['Is it going to rain?', "It's going to think about it."],
  ['I learned to whistle with two fingers.', 'That was you?', 'Sorry.'],
  ['Do we have a plan for the leftovers?', 'Breakfast.'],
  ['The elevator is out again.', 'Good thing you live on the first floor.', 'The groceries were for you.'],
  ['I signed us up for pottery.', 'Us?', 'You said you needed a mug.'],
  ['There was a deer in the parking lot.', 'Did it have a permit?'],
  ['How long do you boil an egg?', 'Six minutes.', "It's been eleven.", "Then it's an egg salad."],
  ['I found your note from last summer.', 'What does it say?', '"Buy sunscreen."', 'I was wise back then.'],
  ['The shop had one lemon left.', 'Did you get it?', 'I looked at it too long, and somebody else did.'],
  ['Want to split a pumpkin?', 'Top or bottom?'],
  ['I left my reading glasses at your place.', "They're on my nose. The world is very clear."],
  ['Your bike is fixed.', 'What was it?', 'A pine cone. A determined one.'],
  ['Meet you at the fountain?', "Which side? It's round.", 'The side with the ice cream.'],
  ['The kids next door sold me lemonade.', 'Was it any good?', 'It was mostly confidence.'],
  ['I got us a table by the window.', "You're my favorite person until Sunday."],
  ["What's your secret for the rice?", 'I stop looking at it.'],
  ['Our old teacher waved at me today.', 'Did she remember your name?', 'She remembered my handwriting.'],
  ['Is there room in the car for a tuba?', 'Is there a tuba?', 'There could be.'],
  ['I took the scenic route.', 'How was it?', 'Closed.'],
  ['The moon is huge tonight. Go look!', "I'm on the roof already."],
  ['Happy half birthday!', 'You counted?', 'Half of it.'],
  ['I tried the stairs by the pier.', 'All of them?', 'There is a bench after forty. I live there now.'],
  ['The radio played our song.', 'We have a song?', "It's the weather jingle.", 'I do love that one.'],
  ['Could you feed the fish on Thursday?', 'Of course. Do they like me?', 'They forget everybody equally.'],
  ['I bought a hat.', 'Send a picture!', 'You have to see it in motion.'],
  ["There's a concert in the park at six.", "I'll bring the blanket with the hole.", "I'll sit on the hole."],
  ['My pancakes look like states again.', 'Which ones?', 'Ohio, and a very good Florida.'],
  ['Did you call your mom?', 'She called me first. She always knows.'],
  ['The paint in the hallway is dry now.', 'How do you know?', 'The dog told the sofa.'],
  ['I have an idea for the balcony.', 'Does it involve chickens?', 'Not anymore.'],
  ['Where do you keep the good scissors?', 'I tell nobody.'],
  ['I ran into your brother at the market.', 'Was he buying plums?', 'He was giving a speech about plums.'],
  ['The clock in the kitchen stopped.', 'What time is it there?', 'Always lunch.'],
  ['I read the first three chapters last night.', 'And?', "I'm calling in sick until chapter nine."],
];

/** Single lines, for long histories and measurements. */
export const PHRASES = EXCHANGES.flat();

/** Hands out the conversations in turn, so that neighbouring chats never show the same one. */
export class SmallTalk {
  /**
   * Number of conversations handed out so far. It is never reset, and `next` derives the position
   * in the list from it alone. It belongs to the instance, so code that wants different
   * conversations has to share one SmallTalk, as the `smallTalk` field of `Setting` allows. A
   * second instance would begin with the first exchange again.
   */
  private count = 0;
  /**
   * Texts that `once` has been asked for, by this instance. Nothing is ever removed. The
   * comparison is exact, so a different capital or an extra space makes another text. Lines from
   * `next` aren't recorded here: a caption that equals a line of an exchange would still be given
   * back.
   */
  private captions = new Set<string>();

  /**
   * Returns the array from the list itself, not a copy. Callers must only read it, because a line
   * that they add or remove would still be changed when the same conversation comes round again.
   * An exchange has two to four lines, so code that wants a third one must check that it exists.
   */
  next(): string[] {
    // The count is read before it is raised, so the first call takes index 0. With three
    // exchanges, four calls would take 0, 1, 2 and 0 again. The remainder keeps the index valid
    // for any count, and a conversation returns only after all the others had their turn.
    return EXCHANGES[this.count++ % EXCHANGES.length];
  }

  /** Gives a text back when it is used for the first time, so that no two chats have the same one. */
  once(text = ''): string {
    // Has to be checked before the text is added below. The other way round, each text would count
    // as used already, and no caption would ever appear.
    const isNew = !this.captions.has(text);
    // Adding a text that the set already has changes nothing, so this needs no condition.
    this.captions.add(text);
    // The first caller keeps the text and later ones lose it, so the order in which chats are
    // seeded decides who shows it. Asked three times for "Low tide", this returns it once, and
    // then twice the same as for a missing text. The result is a string in each case, so callers
    // needn't handle undefined.
    return isNew ? text : '';
  }
}
