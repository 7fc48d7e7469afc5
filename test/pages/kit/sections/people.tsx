/*
 * Shows how people, groups, channels and topics appear outside a conversation: as avatars, names
 * with badges, list rows, typing notices and topic icons. The sample peers come from one shared
 * module, and the examples vary the props around them. Avatars and name titles receive the whole
 * peer, while the row components receive only an id and must find the peer by themselves. Nothing
 * here writes to the global state or keeps state between renders, so the examples can be drawn in
 * any order.
 */
import Avatar, { type AvatarSize } from '../../../../src/components/common/avatar/Avatar';
import FullNameTitle from '../../../../src/components/common/peers/FullNameTitle';
import GroupChatInfo from '../../../../src/components/common/peers/GroupChatInfo';
import PremiumIcon from '../../../../src/components/common/peers/PremiumIcon';
import PrivateChatInfo from '../../../../src/components/common/peers/PrivateChatInfo';
import TypingStatus from '../../../../src/components/common/peers/TypingStatus';
import TopicIcon from '../../../../src/components/common/topics/TopicIcon';
import ListItem from '../../../../src/components/ui/lists/ListItem';
import Vexel from '../../../../src/framework';
import { people, topics } from '../people';
import type { KitSection } from '../section';

/**
 * Ordered by hand, and each row of avatars follows this order. The type rejects a misspelt size
 * but does not notice one that is absent, so a size added to AvatarSize must be added here as
 * well.
 */
const SIZES: AvatarSize[] = ['micro', 'mini', 'tiny', 'small', 'small-mobile', 'medium', 'large', 'giant', 'jumbo'];
/**
 * The solid story ring is shown at these four sizes only. They are drawn twice, first plain and
 * then with forceUnreadStorySolid, so a size added here appears two times in the row.
 */
const SOLID_RING_SIZES: AvatarSize[] = ['tiny', 'small-mobile', 'medium', 'large'];
/**
 * Stands in wherever a click handler is wanted, so that a component can be seen in its clickable
 * form without anything happening on a click.
 */
const ignore = () => undefined;

/**
 * The names example goes through all the sample people, so a new one turns up there by itself; the
 * rows list theirs one by one and must be extended by hand. Several rows use literal ids such as
 * '2', '3' and '7', which have to stay in step with the sample people. Typing notices are shown
 * with and without a userId, and one action is given in plain words instead of a language key, so
 * both kinds of input are covered.
 */
export default {
  title: 'People',
  examples: {
    'Avatars in all sizes': () => (
      <>
        <div className="row">
          {SIZES.map((size) => (
            <Avatar peer={people.ada} size={size} />
          ))}
        </div>
        <div className="row">
          {SIZES.map((size) => (
            <Avatar peer={people.arabic} size={size} />
          ))}
        </div>
        <div className="row">
          {SIZES.map((size) => (
            <Avatar peer={people.fox} size={size} />
          ))}
        </div>
        <div className="row">
          {SIZES.map((size) => (
            <Avatar peer={people.self} size={size} isSavedMessages />
          ))}
        </div>
      </>
    ),
    'Everybody else': () => (
      <div className="row">
        <Avatar peer={people.unnamed} />
        <Avatar peer={people.deleted} />
        <Avatar peer={{ ...people.bot, id: '1271266957' }} />
        <Avatar peer={people.group} />
        <Avatar peer={people.channel} />
        <Avatar peer={people.forum} />
        <Avatar text="Somebody Unknown" />
        <div data-state="focus focus-visible">
          <Avatar peer={people.ada} onClick={ignore} />
        </div>
      </div>
    ),
    'With stories': () => (
      <>
        <div className="row">
          {SIZES.map((size) => (
            <Avatar peer={people.ada} size={size} withStory />
          ))}
        </div>
        <div className="row">
          <Avatar peer={people.grace} withStory />
          <Avatar peer={people.arabic} withStory />
          <Avatar peer={people.channel} withStory />
          <Avatar peer={people.ada} withStory withStoryGap />
          <Avatar peer={people.grace} withStory withStoryGap />
          {SOLID_RING_SIZES.map((size) => (
            <Avatar peer={people.ada} size={size} withStorySolid />
          ))}
          {SOLID_RING_SIZES.map((size) => (
            <Avatar peer={people.ada} size={size} withStorySolid forceUnreadStorySolid />
          ))}
        </div>
      </>
    ),
    'Names and badges': () => (
      <div className="column">
        {Object.values(people).map((peer) => (
          <FullNameTitle peer={peer} withEmojiStatus />
        ))}
        <div className="row">
          <PremiumIcon />
          <PremiumIcon big />
          <PremiumIcon withGradient />
          <PremiumIcon withGradient big />
          <div data-state="focus focus-visible">
            <PremiumIcon big onClick={ignore} />
          </div>
        </div>
      </div>
    ),
    'People in rows': () => (
      <div className="column">
        {[people.ada, people.grace, people.fox, people.unnamed, people.deleted, people.long, people.arabic].map(
          ({ id }) => (
            <ListItem className="chat-item-clickable" onClick={ignore}>
              <PrivateChatInfo userId={id} withStory />
            </ListItem>
          ),
        )}
        <ListItem onClick={ignore}>
          <PrivateChatInfo userId="1" />
        </ListItem>
        <ListItem onClick={ignore}>
          <PrivateChatInfo userId="2" withUsername avatarSize="large" ripple />
        </ListItem>
        <ListItem onClick={ignore}>
          <PrivateChatInfo userId="7" adminMember={{ customTitle: 'treasurer' }} />
        </ListItem>
        <ListItem onClick={ignore}>
          <PrivateChatInfo
            userId="3"
            adminMember={{ isOwner: true }}
            status="yesterday at 18:07"
            statusIcon="message-read"
          />
        </ListItem>
        <ListItem onClick={ignore}>
          <PrivateChatInfo userId="3" typingStatus={{ action: 'lng_user_typing', timestamp: 0 }} />
        </ListItem>
      </div>
    ),
    'Groups in rows': () => (
      <div className="column">
        {[people.group, people.channel, people.forum, people.restricted].map(({ id }) => (
          <ListItem onClick={ignore}>
            <GroupChatInfo chatId={id} withStory />
          </ListItem>
        ))}
        <ListItem onClick={ignore}>
          <GroupChatInfo chatId={people.channel.id} withUsername />
        </ListItem>
        <ListItem onClick={ignore}>
          <GroupChatInfo chatId={people.group.id} withUpdatingStatus />
        </ListItem>
        <ListItem onClick={ignore}>
          <GroupChatInfo
            chatId={people.group.id}
            typingStatus={{ action: 'lng_send_action_record_audio', userId: '7', timestamp: 0 }}
          />
        </ListItem>
        <ListItem onClick={ignore}>
          <GroupChatInfo chatId={people.forum.id} threadId={2} />
        </ListItem>
        <div data-state="focus focus-visible">
          <GroupChatInfo chatId={people.forum.id} noAvatar onClick={ignore} />
        </div>
      </div>
    ),
    'What somebody is doing': () => (
      <div className="column">
        <TypingStatus typingStatus={{ action: 'lng_user_typing', userId: '2', timestamp: 0 }} />
        <TypingStatus typingStatus={{ action: 'selecting a location to share', userId: '3', timestamp: 0 }} />
        <TypingStatus
          typingStatus={{ action: 'lng_user_action_watching_animations', emoji: '🎉', userId: '8', timestamp: 0 }}
        />
        <TypingStatus typingStatus={{ action: 'lng_send_action_upload_photo', timestamp: 0 }} />
      </div>
    ),
    // Shows every topic's icon alone, then the first three beside their titles to check how an
    // icon sits in a line of text. With fewer than three topics, slice simply returns what there
    // is. Icon and title must stay on one source line, because JSX drops whitespace that contains
    // a line break and the gap between them would vanish.
    Topics: () => (
      <>
        <div className="row">
          {topics.map((topic) => (
            <TopicIcon topic={topic} />
          ))}
        </div>
        <div className="column">
          {topics.slice(0, 3).map((topic) => (
            <p>
              <TopicIcon topic={topic} /> {topic.title}
            </p>
          ))}
        </div>
      </>
    ),
  },
} satisfies KitSection;
