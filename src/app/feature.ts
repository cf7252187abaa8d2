import type { AppModel } from "./appModel";
import type { Waiting } from "./panel/leftWork";

/** Unfinished work that is stored when the sign-in ends, and reopened for the same user. */
export interface Comeback {
  /** True if the work reopens over the panel. It then waits until no other unfinished work is open there. */
  readonly overPanel: boolean;
  readonly bring: () => void;
  /** Sentences about what continues elsewhere while the user is signed out, such as a payment at the register. */
  readonly meanwhile?: readonly string[];
}

/**
 * Methods that a model of `AppModel` may have. The app calls them on every model that has them, in no particular order.
 * Models aren't registered anywhere.
 */
export type Feature = FeatureSteps & HeldWork;

/** A model that stores unfinished work must also name it in `heldWork`, so that the app can warn before quitting. */
type HeldWork =
  | {
      /** Unfinished work that quitting would lose, in words: "your changes to QT-501". */
      readonly heldWork: readonly string[];
      /** Called before `reset`. Returns how to reopen the user's unfinished work later, or null if there is none. */
      putAside?(): Comeback | null;
    }
  | { readonly heldWork?: undefined; readonly putAside?: undefined };

interface FeatureSteps {
  /** Notices about unfinished work, shown above the panes. */
  readonly leftWork?: readonly Waiting[];
  /**
   * Called before the app switches to other records, such as the demo's. Pending requests are cancelled: none may
   * change anything afterwards.
   */
  reset?(): void;
  /**
   * Called when the app starts to work with an organization, or with none. Restores the work stored for that
   * organization.
   */
  takeBack?(): void;
  /** Loads the demo's fictional records in place of the company's. */
  useDemo?(): void;
  /** Called after every change of any model. */
  follow?(): void;
  /** Called when the panel opens, then every 30 s while it is open. Refreshes what colleagues may have changed. */
  lookAgain?(): void;
  /** Called on Sign out. Deletes local data that a sync wouldn't restore, and throws if that fails. */
  forget?(): void;
}

export type FeatureStep = Exclude<keyof FeatureSteps, "leftWork">;

/**
 * All models with methods such as `reset` that the app calls on every model. A compile error here means that a model
 * uses one of these names for something else.
 */
export function featuresOf(app: AppModel): readonly Feature[] {
  const { connection, documents, ...others } = app; // The connection calls the steps itself.
  const models = Object.values<(object & Feature) | string | null>(others);
  return [...models, ...Object.values(documents)].filter(model => typeof model === "object" && model !== null);
}
