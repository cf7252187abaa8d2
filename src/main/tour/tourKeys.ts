import type { KeyLayer } from "../panel/keyLayers";

export const TOUR_KEYS: KeyLayer = {
  when: ({ app }) => app.tour.isShown,
  rows: [
    { keys: "Escape", run: ({ app }) => app.tour.finishTour() },
    { keys: "ArrowLeft", run: ({ app }) => app.tour.moveTour(-1) },
    { keys: "ArrowRight", once: true, run: ({ app }) => app.tour.moveTour(1) },
    { keys: "Enter", once: true, run: ({ app }) => app.tour.moveTour(1) },
  ],
  rest: ({ ctrl }) => (ctrl ? "below" : "nobody"), // Nothing is typed under a card.
};
