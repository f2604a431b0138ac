/** What an article's content is. */
export enum ContentKind {
  Html = 'HTML',
  Link = 'LINK',
  Video = 'VIDEO',
  VideoTag = 'VIDEO_TAG',
  Guidance = 'GUIDANCE',
}
