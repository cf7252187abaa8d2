import { chord, type KeyPress } from "../../core/bridge/keys";
import type { KeyLayer, KeyScene } from "../panel/keyLayers";

export const TOUR_KEYS: KeyLayer = {
  when: isTouring,
  rows: [
    { keys: "Escape", run: ({ app }) => app.tour.finishTour() },
    { keys: "ArrowLeft", run: ({ app }) => app.tour.moveTour(-1) },
    { keys: "ArrowRight", once: true, run: ({ app }) => app.tour.moveTour(1) },
    { keys: "Enter", once: true, when: ({ focus }) => !focus.control, run: pressFilledButton },
  ],
  rest: takerUnderCard,
};

/** Blocks the shortcuts for the search and the quote during the welcome tour, because the tour covers both. */
export const UNDER_THE_TOUR: KeyLayer = { when: isTouring, rows: [], rest: () => "nobody" };

function isTouring({ app }: KeyScene): boolean {
  return app.tour.isShown;
}

function pressFilledButton({ app: { tour, connection }, windows }: KeyScene): void {
  const isLast = tour.tourStep === tour.tourSteps.length - 1;
  tour.moveTour(1);
  if (isLast && !connection.canSearch) windows.openSettings();
}

/**
 * Decides what happens to a key during the welcome tour. "page": the tour's buttons get it. "below": the app's
 * shortcuts get it. "nobody": it is ignored.
 */
function takerUnderCard(key: KeyPress): "page" | "nobody" | "below" {
  const keys = chord(key);
  if (keys === "Tab" || keys === "Shift+Tab" || (keys === "Enter" && !key.repeat)) return "page";
  return key.ctrl ? "below" : "nobody";
}
