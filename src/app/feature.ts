import type { AppModel } from "./appModel";
import type { Waiting } from "./panel/leftWork";

/** Something that somebody was at. */
export interface Comeback {
  /** It opens over the panel, or shows something there, and so waits until nobody has anything else to finish there. */
  readonly overPanel: boolean;
  readonly bring: () => void;
  /** What goes on elsewhere until then, in sentences. */
  readonly meanwhile?: readonly string[];
}

/**
 * The steps that all features take together. A model of `AppModel` takes part by having the method: no list has to name
 * it, and in which order they are asked means nothing.
 */
export type Feature = FeatureSteps & HeldWork;

/** Whoever can put work aside names it for a question, too. */
type HeldWork =
  | {
      /** What somebody would have to do again once the app has ended: "your changes to QT-501". */
      readonly heldWork: readonly string[];
      /** Before `reset`: what somebody is at, if anything, for them to find again once they work here again. */
      putAside?(): Comeback | null;
    }
  | { readonly heldWork?: undefined; readonly putAside?: undefined };

interface FeatureSteps {
  /** What somebody has to know of, and may not have in sight: it waits over the panes. */
  readonly leftWork?: readonly Waiting[];
  /** The app leaves the records that it works with. Nothing that is held or under way may land after this. */
  reset?(): void;
  /** The app works with an organization from now on, or with none. Brings back what was put aside there. */
  takeBack?(): void;
  /** Fictional records stand in for the company's. */
  useDemo?(): void;
  /** Something has changed in one of the models. */
  follow?(): void;
  /** The panel has come, or has been on the screen for another 30 seconds: what others may have changed is read again. */
  lookAgain?(): void;
  /** Somebody signs out. Removes what no sync would bring back, or throws. */
  forget?(): void;
}

export type FeatureStep = Exclude<keyof FeatureSteps, "leftWork">;

/** A model that has a step's name for something else doesn't compile here. */
export function featuresOf(app: AppModel): readonly Feature[] {
  const { connection, documents, ...others } = app; // The connection is what they follow.
  const models = Object.values<(object & Feature) | string | null>(others);
  return [...models, ...Object.values(documents)].filter(model => typeof model === "object" && model !== null);
}
