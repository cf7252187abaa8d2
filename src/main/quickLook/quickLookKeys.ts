import type { KeyLayer } from "../panel/keyLayers";

/** It lies above everything else, so no key reaches what is under it. */
export const QUICK_LOOK_KEYS: KeyLayer = {
  when: ({ app }) => app.quickLook.isOpen,
  rows: [{ keys: "Escape", run: ({ app }) => app.quickLook.close() }],
  rest: () => "page",
};
