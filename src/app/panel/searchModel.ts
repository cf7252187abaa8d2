import { DocumentKind } from "../../core/documents/documentKind";
import { DocumentNumber } from "../../core/documents/documentNumber";
import type { FilterCycles } from "../../core/panel/panelView";
import { SearchMode } from "../../core/panel/searchMode";
import type { TessanSearchLink } from "../../core/shell/searchLink";
import { trim } from "../../core/values/text";
import type { DocumentModels } from "../documents/documentModel";
import type { NumberPrefixes } from "../documents/numberPrefixes";
import type { ConnectionModel } from "../plandrel/connectionModel";
import { KeptWork } from "../plandrel/keptWork";
import type { SearchedRecords, SearchPlace } from "./searchedRecords";
import type { Toast } from "./toast";

const NO_FILTERS: FilterCycles = { primary: false, secondary: false };
const NOWHERE: SearchPlace = { query: "", status: null, selectedID: null };

/** Current search mode of the panel, such as Items or Customers, and the focus of its search field. */
export class SearchModel {
  mode: SearchMode = "items";
  private isOpen = false;
  private isAttended = true;
  /** Increases each time the search field should get the focus with its text selected. */
  focusRequest = 0;
  /** True if the user has typed since `focusRequest` last changed. The page then doesn't select the search text. */
  typesOn = false;
  /** Increases with each character that the user types in the panel, even before the page has sent the new text. */
  typed = 0;
  private readonly left: KeptWork<ReadonlyMap<SearchedRecords, SearchPlace>>;

  constructor(
    private readonly modes: Readonly<Record<"items" | "customers", SearchedRecords>> & DocumentModels,
    private readonly prefixes: NumberPrefixes,
    private readonly connection: ConnectionModel,
    private readonly toast: Toast,
    private readonly makeRoom: () => void,
    private readonly notify: () => void,
  ) {
    this.left = new KeptWork(connection);
  }

  /** Model of the current search mode. */
  get records(): SearchedRecords {
    return this.modes[this.mode];
  }

  /** Filters that keyboard shortcuts can change in the current mode. */
  get filterCycles(): FilterCycles {
    return this.connection.canSearch ? this.records.filterCycles : NO_FILTERS;
  }

  /** True if the panel is open and the user is at the computer. Only then is data kept up to date. */
  get panelVisible(): boolean {
    return this.isOpen && this.isAttended;
  }

  /** Pauses updates while the user is away from the computer. Returns false if `isAttended` is the same as before. */
  attend(isAttended: boolean): boolean {
    if (isAttended === this.isAttended) return false;
    this.isAttended = isAttended;
    if (!isAttended) this.records.hidden();
    this.showAgain();
    return true;
  }

  shown(): void {
    this.isOpen = true;
    this.isAttended = true;
    this.records.shown();
    this.requestFocus();
  }

  hidden(): void {
    this.isOpen = false;
    this.records.hidden();
  }

  /**
   * Shows the records of the current mode after the app has replaced them, for example because the organization has
   * changed.
   */
  showAgain(): void {
    if (this.panelVisible) this.records.shown();
  }

  /** Stores the search text, filter and selection of each mode, to restore them later. */
  leave(): void {
    this.left.put(new Map(Object.values(this.modes).map(records => [records, records.place])));
    if (this.connection.isDemo) this.beginAnew();
  }

  /** Clears the search of every mode. Called when the demo starts or ends, because its records are fictional. */
  beginAnew(): void {
    for (const records of Object.values(this.modes)) records.goBackTo(NOWHERE);
  }

  takeBack(): void {
    const left = this.left.takeBack();
    for (const [records, place] of left ?? []) records.goBackTo(place);
    if (!left && this.connection.zoho && this.left.isHolding) this.hideSearches(); // The stored searches belong to another user or organization.
  }

  /** Deletes the stored searches on Sign out, so that the next user doesn't see them. */
  forget(): void {
    this.left.forget();
    this.hideSearches();
  }

  switchMode(mode: SearchMode): void {
    if (mode !== this.mode) {
      this.makeRoom();
      this.records.hidden();
      this.toast.leaveTab();
      this.mode = mode;
      this.showAgain();
    }
    this.requestFocus();
  }

  /** Searches as if the user had typed the text. */
  search(text: string, mode: SearchMode): void {
    this.switchMode(mode);
    this.records.search(text);
  }

  openSearch({ query, mode }: TessanSearchLink): void {
    this.makeRoom();
    this.search(query, mode);
  }

  /** Other modes whose document numbers begin like this text. "INV-501" gives Invoices. */
  numberModes(text: string): readonly DocumentKind[] {
    return DocumentNumber.modes(trim(text), this.prefixes.all, this.mode);
  }

  /** Searches another mode, such as Invoices, for the typed document number. Removes that mode's status filter first. */
  searchNumberIn(mode: SearchMode): void {
    const text = trim(this.records.query);
    if (!DocumentKind.isKind(mode) || !this.numberModes(text).includes(mode)) return;
    this.modes[mode].statusFilter = "";
    this.search(text, mode);
  }

  /**
   * Switches to the mode whose shortcut was pressed. If the current mode has no result for a typed document number, the
   * new mode searches for it.
   */
  takeModeKey(mode: SearchMode): void {
    const { results, query } = this.records;
    if (results.length === 0 && this.numberModes(query).some(offered => offered === mode)) this.searchNumberIn(mode);
    else this.switchMode(mode);
  }

  /** Switches to the next or previous mode. The first follows the last. */
  moveMode(offset: -1 | 1): void {
    this.switchMode(SearchMode.offset(this.mode, offset));
  }

  cycleFilter(isSecondary: boolean, offset: -1 | 1): void {
    if (this.filterCycles[isSecondary ? "secondary" : "primary"]) this.records.cycleFilter(isSecondary, offset);
  }

  type(text: string): void {
    this.typesOn = true;
    this.records.query = text;
  }

  requestFocus(): void {
    this.focusRequest += 1;
    this.typesOn = false;
    this.notify();
  }

  /** Clears the searches for customers and documents, so that the next user doesn't see them. */
  private hideSearches(): void {
    const { items, ...directories } = this.modes;
    for (const records of Object.values(directories)) records.goBackTo(NOWHERE);
  }
}
