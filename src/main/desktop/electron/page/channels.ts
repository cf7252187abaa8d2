/**
 * Names the IPC channels that the main process and the preload script share.
 */
export const CHANNEL = {
  message: "tessan:message",
  request: "tessan:request",
  key: "tessan:key",
  typed: "tessan:typed",
  state: "tessan:state",
  pulse: "tessan:pulse",
  appeared: "tessan:appeared",
} as const;
