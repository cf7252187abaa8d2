import type { SymbolName } from "../bridge/symbols";
import type { HelpShortcut } from "../controls/shortcut";

export interface TourStep {
  readonly symbol: SymbolName;
  readonly title: string;
  readonly message: string;
  /** Added to the message if the user isn't signed in. */
  readonly signedOut?: string;
  readonly shortcuts: readonly HelpShortcut[];
}

/** Visible card of the introduction for new users. */
export interface TourState {
  readonly index: number;
  readonly count: number;
  readonly step: TourStep;
  /** True if the user can't search yet. The last card then offers to sign in or to try the demo. */
  readonly offersSetup: boolean;
}

export interface TourIntents {
  moveTour(offset: number): void;
  finishTour(): void;
  tourTryDemo(): void;
  tourConnect(): void;
}
