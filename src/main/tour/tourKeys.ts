import type { KeyLayer } from "../panel/keyLayers";

/** Under a card nobody would see what these open. */
const OPENING_A_SHEET = ["Ctrl+KeyE", "Ctrl+Shift+KeyP", "Ctrl+Shift+KeyD", "Ctrl+Alt+KeyV", "Ctrl+Alt+KeyP"];

export const TOUR_KEYS: KeyLayer = {
  when: ({ app }) => app.tour.isShown,
  rows: [
    { keys: "Escape", run: ({ app }) => app.tour.finishTour() },
    { keys: "ArrowLeft", run: ({ app }) => app.tour.moveTour(-1) },
    { keys: "ArrowRight", once: true, run: ({ app }) => app.tour.moveTour(1) },
    { keys: "Enter", once: true, run: ({ app }) => app.tour.moveTour(1) },
    ...OPENING_A_SHEET.map(keys => ({ keys })),
  ],
  rest: ({ ctrl }) => (ctrl ? "below" : "nobody"), // Nothing is typed under a card.
};
