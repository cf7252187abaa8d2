import type { ClaimDocument } from "../../core/squareSales/claimDocument";
import type { SquareHealth } from "../../core/squareSales/squareHealth";
import type { SquareTab } from "../../core/squareSales/squareSalesView";
import type { AppModel } from "../appModel";
import type { SquareHoldStore } from "./squareHoldStore";

/** Sales that were rung up on Square Register, claimed for their documents in Books, and what the import couldn't place. */
export class SquareSalesModel {
  isOpen = false;
  tab: SquareTab = "sales";
  /** The document for which a sale is being claimed. */
  claimFor: ClaimDocument | null = null;
  health: SquareHealth | null = null;

  constructor(
    private readonly app: AppModel,
    readonly holds: SquareHoldStore,
  ) {}

  open(tab: SquareTab): void {
    this.tab = tab;
    this.isOpen = true;
    this.app.notify();
  }

  close(): void {
    this.isOpen = false;
    this.claimFor = null;
    this.app.notify();
  }

  /** For the document that the panel shows. */
  openClaim(): void {}

  /** The panel is on the screen. */
  shown(): void {}

  hidden(): void {}

  /** After every change of any model. */
  follow(): void {}

  reset(): void {}
}
