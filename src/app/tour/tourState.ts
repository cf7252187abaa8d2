import type { TourState } from "../../core/tour/tourView";
import type { AppModel } from "../appModel";

export function tourState({ tour, connection }: AppModel): TourState | null {
  const index = tour.tourStep;
  if (index === null) return null;
  const steps = tour.tourSteps;
  const step = steps[index];
  return step ? { index, count: steps.length, step, offersSetup: !connection.canSearch } : null;
}
