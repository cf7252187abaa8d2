import type { InventoryItem } from "../../core/catalog/inventoryItem";
import type { TrimLine } from "../../core/trim/trimEstimate";
import { TrimForm } from "../../core/trim/trimForm";
import type { TrimRole } from "../../core/trim/trimRole";
import { describe } from "../../core/values/errors";
import { generation } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import type { PlandrelTrim } from "../plandrel/plandrelTrim";

export class TrimSheetModel {
  /**
   * Number that changes with the sheet. Actions with an old number are ignored. Typing a length keeps the number, so
   * that Enter works right after it.
   */
  version = generation();
  private readonly asking = new SingleTask();
  /** Quote lines for which trim was last calculated, to skip the calculation if nothing has changed. */
  private lines: readonly TrimLine[] = [];
  private catalog: readonly InventoryItem[] = [];

  constructor(
    public form: TrimForm,
    private readonly designs: PlandrelTrim,
    private readonly notify: () => void,
  ) {}

  close(): void {
    this.asking.cancel();
  }

  /** Calculates the trim again if the quote's lines or the catalog have changed. Called after every change in the app. */
  count(lines: readonly TrimLine[], catalog: readonly InventoryItem[]): void {
    if (lines === this.lines && catalog === this.catalog) return;
    this.lines = lines;
    this.catalog = catalog;
    const form = TrimForm.recounted(this.form, lines, catalog);
    if (form !== this.form) this.change(form);
  }

  highlight(role: TrimRole): void {
    const form = TrimForm.highlight(this.form, role);
    if (form !== this.form) this.change(form);
  }

  moveHighlight(offset: -1 | 1): void {
    this.change(TrimForm.moveHighlight(this.form, offset));
  }

  setIncluded(role: TrimRole, included: boolean): void {
    this.change(TrimForm.setIncluded(this.form, role, included));
  }

  choose(role: TrimRole, sku: string): void {
    this.change(TrimForm.choose(this.form, role, sku));
  }

  toggleShown(role: TrimRole, version: number): void {
    if (this.shows(role, version)) this.change(TrimForm.toggle(this.form, role));
  }

  stepProfileShown(role: TrimRole, version: number, offset: -1 | 1): void {
    if (this.shows(role, version)) this.change(TrimForm.stepProfile(this.form, role, offset));
  }

  typeLength(role: TrimRole, text: string): void {
    this.form = TrimForm.typeLength(this.form, role, text);
    this.notify();
  }

  getDesignCountsShown(version: number): void {
    const request = version === this.version ? TrimForm.designRequest(this.form) : null;
    if (!request) return;
    this.asking.start(signal => this.designs.designTrim(request, signal), {
      done: design => this.change(TrimForm.designAnswered(this.form, design)),
      failed: error => this.change(TrimForm.designFailed(this.form, describe(error))),
    });
    this.change(TrimForm.askingDesign(this.form));
  }

  startPricing(): void {
    this.change({ ...this.form, pricing: true, problem: null });
  }

  pricingFailed(problem: string | null): void {
    this.change({ ...this.form, pricing: false, problem });
  }

  private shows(role: TrimRole, version: number): boolean {
    return role === this.form.highlighted && version === this.version;
  }

  private change(form: TrimForm): void {
    if (!form.isAskingDesign) this.asking.cancel();
    this.form = form;
    this.version = generation();
    this.notify();
  }
}
