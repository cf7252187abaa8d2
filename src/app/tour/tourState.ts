/*
 * Turns the open tour into what the page shows, or null without a card. The signed-out sentence is
 * joined to the message only while the user can neither search nor is connected.
 */
import type { TourState } from "../../core/tour/tourView";
import type { AppModel } from "../appModel";

export function tourState({ tour, connection }: AppModel): TourState | null {
  const index = tour.tourStep;
  if (index === null) return null;
  const steps = tour.tourSteps;
  const step = steps[index];
  if (!step) return null;
  const { canSearch, isConnected } = connection;
  const { signedOut, ...shown } = step;
  const message = signedOut && !canSearch && !isConnected ? `${step.message} ${signedOut}` : step.message;
  return { index, count: steps.length, step: { ...shown, message }, offersSetup: !canSearch };
}
