/*
 * Turns the tour's buttons into calls on the app model. Both ways out finish the tour first and
 * then lead on, to the demo or to the settings window.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { TourIntents } from "../../core/tour/tourView";
import type { PanelActions } from "../shell/appWindows";

export function tourIntents({ tour, connection }: AppModel, windows: PanelActions): IntentTable<TourIntents> {
  return {
    moveTour: offset => {
      // NaN and fractions are numbers too and get through, so `moveTour` has to cope with them.
      if (typeof offset === "number") tour.moveTour(offset);
    },
    finishTour: () => tour.finishTour(),
    tourTryDemo: () => {
      tour.finishTour();
      connection.useDemo();
    },
    tourConnect: () => {
      tour.finishTour();
      windows.openSettings();
    },
  };
}
