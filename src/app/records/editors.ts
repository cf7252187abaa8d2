import { RecordKind } from "../../core/records/recordKind";
import type { AppModel } from "../appModel";
import type { Comeback } from "../feature";
import type { Waiting } from "../panel/leftWork";
import { PendingSalespeople } from "./documents/pendingSalespeople";
import { EditAccess } from "./editAccess";
import { type EditorSurroundings, keyOf } from "./editorModel";
import { EditorSet } from "./editorSet";

/** Editors for records in Zoho. The user can leave one with unsaved changes, and return to it later. */
export class Editors {
  readonly pendingSalespeople: PendingSalespeople;
  /** Editors for the record on screen. Editors that the user has left with unfinished work are in `left`. */
  current: EditorSet;
  private left: readonly EditorSet[] = [];
  private readonly access: EditAccess;

  constructor(private readonly app: EditorSurroundings & Pick<AppModel, "activeDocument" | "items">) {
    this.access = new EditAccess(app.serviceAccess);
    this.pendingSalespeople = new PendingSalespeople(app.options.storage);
    this.current = this.makeSet();
  }

  get open(): EditorSet["open"] {
    return this.current.open;
  }

  isInSight(editor: object): boolean {
    return this.open === editor;
  }

  /** Messages about editors that the user has left with failed or unsaved changes. */
  get leftWork(): readonly Waiting[] {
    return this.left.flatMap(({ open }) => {
      const text = open?.leftOver;
      if (!open?.named || !text) return [];
      const key = keyOf(open.named);
      return [{ key, text, open: () => void this.goBackTo(key), drop: () => this.drop(key) }];
    });
  }

  get heldWork(): readonly string[] {
    const held = this.all.filter(editor => editor.isBusy || editor.holdsWork);
    return held.map(({ named }) => `your changes to ${named?.name}`);
  }

  /**
   * Resolves when all saves in flight have ended and edited items are stored on this computer. Null if nothing is being
   * saved.
   */
  get settled(): Promise<unknown> | null {
    const saves = this.all.map(editor => editor.settled).filter(settled => settled !== null);
    return saves.length > 0 ? Promise.all(saves) : null;
  }

  /**
   * Waits for saves in flight that change one of these records, or a record of one of these customers. Null if there
   * are none.
   */
  savesOf(ids: readonly string[]): Promise<unknown> | null {
    const open = [this.current, ...this.left].flatMap(set => set.open ?? []);
    const saves = open.filter(({ isSaving, affectedIDs }) => isSaving && affectedIDs.some(id => ids.includes(id)));
    return saves.length > 0 ? Promise.all(saves.map(({ settled }) => settled)) : null;
  }

  /** Opens the editor of the selected record. If a quote is being written, asks the user to close it first. */
  editSelected(): void {
    const { activeDocument, customers, items, quote, search, toast } = this.app;
    if (this.open) return;
    if (quote.isPresented) {
      toast.show("Close the quote with Ctrl+0, then edit the record.", true);
      return;
    }
    if (search.mode === "customers" && customers.selected) this.current.customer.open(customers.selected);
    if (search.mode === "items" && items.selected) this.current.item.open(items.selected);
    const document = activeDocument?.selected;
    if (!document) return;
    const kind = RecordKind.editedFrom(document.kind);
    if (kind) this.current.record.open({ kind, document });
    else if (document.kind === "paymentsReceived") this.current.payment.open(document);
    else if (document.kind === "salesReturns") this.current.salesReturn.open(document);
    else if (document.kind === "packages") this.current.package.open(document);
  }

  /** Leaves the open editor. Unsaved changes are kept, and a save in flight continues. */
  leave(): void {
    const { open, current } = this;
    if (open?.isBusy || open?.holdsWork) {
      this.left = [...this.left, current];
      this.current = this.makeSet();
      this.app.notify();
    } else open?.close();
  }

  /**
   * Closes the open editor and discards unsaved changes. During a save, only leaves the editor, so that the save can
   * finish.
   */
  close(): void {
    if (this.open?.isBusy) this.leave();
    else this.open?.close();
  }

  /** Reopens an editor that the user has left, with its unsaved changes. Returns false if that isn't possible. */
  goBackTo(key: string): boolean {
    const set = this.setFor(key);
    if (!set || this.open) return false;
    this.left = this.left.filter(other => other !== set);
    this.current = set;
    set.open?.reopen();
    this.app.notify();
    return true;
  }

  /**
   * Forgets the editors that the user has left, once their changes are saved. Called after each change of the app's
   * data.
   */
  follow(): void {
    this.left = this.left.filter(({ open }) => open?.isBusy || open?.leftOver);
  }

  /** Keeps unsaved changes when the sign-in ends, to reopen their editors after the next sign-in. */
  putAside(): Comeback | null {
    const { current } = this;
    const kept = [current, ...this.left].flatMap(set => {
      const openAgain = set.open?.resumption;
      return openAgain ? [{ set, openAgain }] : [];
    });
    const bring = () => {
      for (const { set, openAgain } of kept) {
        openAgain();
        if (set === current) this.current = set;
        else this.left = [...this.left, set];
      }
      this.app.notify();
    };
    return kept.length > 0 ? { overPanel: kept[0]?.set === current, bring } : null;
  }

  /** Deletes all stored salesperson changes that Books hasn't confirmed. Called at sign-out. */
  forget(): void {
    this.pendingSalespeople.clear();
  }

  reset(): void {
    for (const editor of this.all) editor.reset();
    this.left = [];
  }

  /** Discards the changes in an editor that the user has left. */
  private drop(key: string): void {
    this.setFor(key)?.open?.close();
    this.app.notify();
  }

  private setFor(key: string): EditorSet | undefined {
    return this.left.find(({ open }) => open?.named && keyOf(open.named) === key);
  }

  private get all() {
    return [this.current, ...this.left].flatMap(set => set.all);
  }

  private makeSet(): EditorSet {
    return new EditorSet(this.app, this.access, this.pendingSalespeople);
  }
}
