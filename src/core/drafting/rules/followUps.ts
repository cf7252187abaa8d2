export const FOLLOW_UPS = [
  "make picture",
  "share picture",
  "save picture",
  "read back",
  "save copy",
  "create in Zoho",
  "Plandrel",
] as const;
/** What a draft can offer to do once it is applied. */
export type FollowUp = (typeof FOLLOW_UPS)[number];
