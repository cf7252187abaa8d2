import type { AppModel } from "./appModel";
import type { Waiting } from "./panel/leftWork";

/**
 * Unfinished work that is stored when the app switches to other records, such as the demo's. It is reopened when the
 * user returns.
 */
export interface Comeback {
  /**
   * True if the unfinished work was in a sheet or form over the panel. It is then reopened only when no other sheet or
   * form is open.
   */
  readonly overPanel: boolean;
  readonly bring: () => void;
  /** Sentences for a signed-out user about what continues without the app, such as a customer's payment at the register. */
  readonly meanwhile?: readonly string[];
}

/**
 * Optional methods of the models in `AppModel`. The app calls them on every model that defines them, in no particular
 * order.
 */
export type Feature = FeatureSteps & HeldWork;

/** A model with `putAside` must also define `heldWork`, so that the app can warn before quitting. */
type HeldWork =
  | {
      /** Names of unfinished work that quitting would lose: "your changes to QT-501". */
      readonly heldWork: readonly string[];
      /** Returns the user's unfinished work, to be reopened later. Null if there is none. Called before `reset`. */
      putAside?(): Comeback | null;
    }
  | { readonly heldWork?: undefined; readonly putAside?: undefined };

interface FeatureSteps {
  /** Notices that need the user's attention, such as about an email that wasn't sent. Shown above the panes. */
  readonly leftWork?: readonly Waiting[];
  /**
   * Discards the model's data and cancels its pending requests. Called before the app switches to other records, such
   * as the demo's.
   */
  reset?(): void;
  /**
   * Restores the user's unfinished work in this organization, if any. Called after every change of the sign-in or
   * organization.
   */
  takeBack?(): void;
  /** Loads the demo's fictional records in place of the company's. */
  useDemo?(): void;
  /** Lets the model react to changes. Called after every change of any model. */
  follow?(): void;
  /** Refreshes data that colleagues may have changed. Called when the panel opens, and then every 30 s while it is open. */
  lookAgain?(): void;
  /** Deletes the model's data about the user at sign-out, except copies of Zoho's records. Throws if that fails. */
  forget?(): void;
}

export type FeatureStep = Exclude<keyof FeatureSteps, "leftWork">;

/**
 * Returns all models with their optional methods. This doesn't compile if a model uses a name such as `reset` for
 * something else.
 */
export function featuresOf(app: AppModel): readonly Feature[] {
  const { connection, documents, ...others } = app; // The connection calls the steps itself.
  const models = Object.values<(object & Feature) | string | null>(others);
  return [...models, ...Object.values(documents)].filter(model => typeof model === "object" && model !== null);
}
