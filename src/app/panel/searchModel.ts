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

/** Which kind of record the panel searches. */
export class SearchModel {
  mode: SearchMode = "items";
  private isOpen = false;
  private isAttended = true;
  /** Grows with each wish to put the focus into the search field, where the next letter begins another text. */
  focusRequest = 0;
  /** Somebody has typed there since, and types on. */
  typesOn = false;
  /** Grows with each sign that is typed in the panel, also into a field that hasn't sent it yet. */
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

  /** The records that are searched now. */
  get records(): SearchedRecords {
    return this.modes[this.mode];
  }

  /** The filters that keys can step now. */
  get filterCycles(): FilterCycles {
    return this.connection.canSearch ? this.records.filterCycles : NO_FILTERS;
  }

  /** It is open, and somebody is at the computer. Only then is anything kept fresh that is in sight. */
  get panelVisible(): boolean {
    return this.isOpen && this.isAttended;
  }

  /** Somebody is at the computer, or has left it. False: that was so before. */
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

  /** The mode in sight has other records to show: those of another organization, or the demo's. */
  showAgain(): void {
    if (this.panelVisible) this.records.shown();
  }

  /** The app is about to leave the records that it works with. Back there each mode is as it was. */
  leave(): void {
    this.left.put(new Map(Object.values(this.modes).map(records => [records, records.place])));
    if (this.connection.isDemo) this.beginAnew();
  }

  /** For the demo and after it: what is looked for among the company's records isn't among fictional ones. */
  beginAnew(): void {
    for (const records of Object.values(this.modes)) records.goBackTo(NOWHERE);
  }

  takeBack(): void {
    const left = this.left.takeBack();
    for (const [records, place] of left ?? []) records.goBackTo(place);
    if (!left && this.connection.zoho && this.left.isHolding) this.hideSearches(); // Somebody else works here now.
  }

  /** Somebody signs out. */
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

  /** Types a text into a mode's search, as a person could. */
  search(text: string, mode: SearchMode): void {
    this.switchMode(mode);
    this.records.search(text);
  }

  openSearch({ query, mode }: TessanSearchLink): void {
    this.makeRoom();
    this.search(query, mode);
  }

  /** The other modes in which the text would look like a document's number. */
  numberModes(text: string): readonly DocumentKind[] {
    return DocumentNumber.modes(trim(text), this.prefixes.all, this.mode);
  }

  /** Takes the number that is typed here to that mode, where no status hides it. An offer for an older text does nothing. */
  searchNumberIn(mode: SearchMode): void {
    const text = trim(this.records.query);
    if (!DocumentKind.isKind(mode) || !this.numberModes(text).includes(mode)) return;
    this.modes[mode].statusFilter = "";
    this.search(text, mode);
  }

  /** By the mode's key. It takes the number along while the empty list says that it does. */
  takeModeKey(mode: SearchMode): void {
    const { results, query } = this.records;
    if (results.length === 0 && this.numberModes(query).some(offered => offered === mode)) this.searchNumberIn(mode);
    else this.switchMode(mode);
  }

  /** Goes to the neighbour of the mode, round the end. */
  moveMode(offset: -1 | 1): void {
    this.switchMode(SearchMode.offset(this.mode, offset));
  }

  cycleFilter(isSecondary: boolean, offset: -1 | 1): void {
    if (this.filterCycles[isSecondary ? "secondary" : "primary"]) this.records.cycleFilter(isSecondary, offset);
  }

  /** What somebody types in the field. It may be quicker than the wish that gave them the field. */
  type(text: string): void {
    this.typesOn = true;
    this.records.query = text;
  }

  requestFocus(): void {
    this.focusRequest += 1;
    this.typesOn = false;
    this.notify();
  }

  /** Whoever comes next needn't see whom the one before searched for. */
  private hideSearches(): void {
    const { items, ...directories } = this.modes;
    for (const records of Object.values(directories)) records.goBackTo(NOWHERE);
  }
}
