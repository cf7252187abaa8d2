import type { KeyLayer } from "../panel/keyLayers";

/**
 * Keyboard shortcuts while Quick Look is open. The panel's other shortcuts don't work then, because the dialog covers
 * the panel.
 */
export const QUICK_LOOK_KEYS: KeyLayer = {
  when: ({ app }) => app.quickLook.isOpen,
  rows: [{ keys: "Escape", run: ({ app }) => app.quickLook.close() }],
  rest: () => "page",
};
