const TEXTS = {
  picked_up: { label: "Mark picked up", progress: "Marking picked up…" },
  hold: { label: "Hold…", progress: "Holding…" },
  release: { label: "Release hold", progress: "Releasing…" },
  fulfill: { label: "Fulfill now", progress: "Fulfilling in Zoho…" },
  undo: { label: "Undo picked up", progress: "Undoing…" },
};

/** Actions that the user can take on a pickup, as named by the service. */
export type PickupAction = keyof typeof TEXTS;

export const PickupAction = {
  allCases: Object.keys(TEXTS) as readonly PickupAction[],
  label: (action: PickupAction): string => TEXTS[action].label,
  progress: (action: PickupAction): string => TEXTS[action].progress,
};
