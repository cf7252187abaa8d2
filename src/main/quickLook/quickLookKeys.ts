import type { KeyLayer } from "../panel/keyLayers";

/** Quick Look covers everything else, so no key reaches what is below it. */
export const QUICK_LOOK_KEYS: KeyLayer = {
  when: ({ app }) => app.quickLook.isOpen,
  rows: [{ keys: "Escape", run: ({ app }) => app.quickLook.close() }],
  rest: () => "page",
};
