// Files of their own however small they are: each is loaded only when a screen shows it.
const files = import.meta.glob<string>('./animations/*.vxs', {
  query: '?url&no-inline',
  import: 'default',
  eager: true,
});
const urlOf = (name: string) => files[`./animations/${name}.vxs`];

/** The client's own animations, by the names that screens know them by. */
export const LOCAL_VXS_ANIMATIONS = {
  MonkeyIdle: urlOf('TwoFactorSetupMonkeyIdle'),
  MonkeyTracking: urlOf('TwoFactorSetupMonkeyTracking'),
  MonkeyClose: urlOf('TwoFactorSetupMonkeyClose'),
  MonkeyPeek: urlOf('TwoFactorSetupMonkeyPeek'),
  FoldersAll: urlOf('FoldersAll'),
  FoldersNew: urlOf('FoldersNew'),
  FoldersShare: urlOf('FoldersShare'),
  DiscussionGroups: urlOf('DiscussionGroupsDucks'),
  Lock: urlOf('Lock'),
  CameraFlip: urlOf('CameraFlip'),
  HandFilled: urlOf('HandFilled'),
  HandOutline: urlOf('HandOutline'),
  Speaker: urlOf('Speaker'),
  VoiceAllowTalk: urlOf('VoiceAllowTalk'),
  VoiceMini: urlOf('VoiceMini'),
  VoiceMuted: urlOf('VoiceMuted'),
  VoiceOutlined: urlOf('VoiceOutlined'),
  JoinRequest: urlOf('Requests'),
  Invite: urlOf('Invite'),
  QrPlane: urlOf('QrPlane'),
  Congratulations: urlOf('Congratulations'),
  Experimental: urlOf('Experimental'),
  PartyPopper: urlOf('PartyPopper'),
};
