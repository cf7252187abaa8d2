import { openSearchKeys } from "../../core/panel/openSearchKeys";
import { OnboardingTour } from "../../core/tour/onboardingTour";
import type { TourStep } from "../../core/tour/tourView";
import type { PaletteModel } from "../palette/paletteModel";
import type { SearchModel } from "../panel/searchModel";
import type { PreferencesModel } from "../storage/preferencesModel";

/** Introduces new users to the app with a series of cards over the panel. */
export class TourModel {
  /** Index of the visible card. Null while the tour is closed. */
  tourStep: number | null = null;

  constructor(
    private readonly preferences: PreferencesModel,
    private readonly palette: PaletteModel,
    private readonly search: SearchModel,
    private readonly notify: () => void,
  ) {
    // Damaged settings show that the user isn't new.
    if (preferences.isDamaged) preferences.change({ tourCompleted: true });
  }

  get isShown(): boolean {
    return this.tourStep !== null;
  }

  get needsTour(): boolean {
    return !this.preferences.current.tourCompleted && !this.preferences.isHeld;
  }

  get tourSteps(): readonly TourStep[] {
    return OnboardingTour.steps(openSearchKeys(this.preferences.current.shortcut));
  }

  startTour(): void {
    this.palette.close();
    this.tourStep = 0;
    this.notify();
  }

  moveTour(offset: number): void {
    if (this.tourStep === null || !Number.isInteger(offset)) return;
    this.tourStep = OnboardingTour.step(this.tourStep, offset, this.tourSteps.length);
    if (this.isShown) this.notify();
    else this.finishTour();
  }

  /** Closes the tour, and prevents it from starting automatically again. */
  finishTour(): void {
    this.tourStep = null;
    if (this.needsTour) this.preferences.change({ tourCompleted: true });
    this.search.requestFocus();
  }
}
