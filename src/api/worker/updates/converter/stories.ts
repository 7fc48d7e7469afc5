/*
 * Converts updates about stories: new, changed and deleted ones, read positions, own reactions and
 * stealth mode. Only `UpdateStory` touches `localDb`; the others just translate fields.
 */
import { Api } from '../../../kordex';
import { toAppReaction } from '../../builders/reactions';
import { toAppStealthMode, toAppStory } from '../../builders/stories';
import { addStoryToLocalDb } from '../../localDb';
import { peerIdOfPeer } from '../../peerIds';
import type { Converters } from './types';

export const storyConverters: Converters = {
  UpdateStory({ peer, story }) {
    const peerId = peerIdOfPeer(peer);
    // Has to return first: a deleted story has nothing to store or build.
    if (story instanceof Api.StoryItemDeleted) return { '@type': 'deleteStory', peerId, storyId: story.id };
    // Stored under its peer, because story ids are counted per peer.
    addStoryToLocalDb(story, peerId);
    return { '@type': 'updateStory', peerId, story: toAppStory(peerId, story) };
  },

  // One id covers all stories of the peer up to it.
  UpdateReadStories: ({ peer, maxId }) => ({
    '@type': 'updateReadStories',
    peerId: peerIdOfPeer(peer),
    lastReadId: maxId,
  }),

  UpdateSentStoryReaction: ({ peer, storyId, reaction }) => ({
    '@type': 'updateSentStoryReaction',
    peerId: peerIdOfPeer(peer),
    storyId,
    reaction: toAppReaction(reaction),
  }),

  UpdateStoriesStealthMode: ({ stealthMode }) => ({
    '@type': 'updateStealthMode',
    stealthMode: toAppStealthMode(stealthMode),
  }),
};
