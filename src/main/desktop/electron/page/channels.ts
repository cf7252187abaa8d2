/** The names under which a page and the main process reach each other. */
export const CHANNEL = {
  message: "tessan:message",
  request: "tessan:request",
  key: "tessan:key",
  typed: "tessan:typed",
  state: "tessan:state",
  pulse: "tessan:pulse",
  appeared: "tessan:appeared",
} as const;
