import type { SymbolName } from "../bridge/symbols";
import type { HelpShortcut } from "../controls/shortcut";

export interface TourStep {
  readonly symbol: SymbolName;
  readonly title: string;
  readonly message: string;
  /** The end of the message for somebody who isn't signed in. */
  readonly signedOut?: string;
  readonly shortcuts: readonly HelpShortcut[];
}

/** The card that lies over the panel. */
export interface TourState {
  readonly index: number;
  readonly count: number;
  readonly step: TourStep;
  /** There is nothing to search yet, so the last card leads to the sign-in and the demo. */
  readonly offersSetup: boolean;
}

export interface TourIntents {
  moveTour(offset: number): void;
  finishTour(): void;
  tourTryDemo(): void;
  tourConnect(): void;
}
