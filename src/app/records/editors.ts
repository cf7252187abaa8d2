import { RecordKind } from "../../core/records/recordKind";
import type { AppModel } from "../appModel";
import type { Comeback } from "../feature";
import type { Waiting } from "../panel/leftWork";
import { PendingSalespeople } from "./documents/pendingSalespeople";
import { EditAccess } from "./editAccess";
import { type EditorSurroundings, keyOf } from "./editorModel";
import { EditorSet } from "./editorSet";

/**
 * The editors of what Zoho holds. One is open at a time, over whatever the panel shows. What was sent is out of hand: whoever
 * leaves an editor that saves is at the next record at once, with other editors, and the one that they left stays as it was
 * until its save has been answered. If that has failed, it waits until they open it again.
 */
export class Editors {
  readonly pendingSalespeople: PendingSalespeople;
  /** Those that can be used now. */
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

  /** What somebody has to know of the editors that they left. */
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

  /** For a quit: done when all saves under way have been answered, and an item's is on the disk. */
  get settled(): Promise<unknown> | null {
    const saves = this.all.map(editor => editor.settled).filter(settled => settled !== null);
    return saves.length > 0 ? Promise.all(saves) : null;
  }

  /** Done when no save is under way any more that changes one of these records, or one of these customers'. Null while none is. */
  savesOf(ids: readonly string[]): Promise<unknown> | null {
    const open = [this.current, ...this.left].flatMap(set => set.open ?? []);
    const saves = open.filter(({ isSaving, changing }) => isSaving && changing.some(id => ids.includes(id)));
    return saves.length > 0 ? Promise.all(saves.map(({ settled }) => settled)) : null;
  }

  /** Opens the editor of what is selected, unless the composer is shown. */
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

  /** Whoever hasn't read yet what became of their changes loses none of them. */
  leave(): void {
    const { open, current } = this;
    if (open?.isBusy || open?.holdsWork) {
      this.left = [...this.left, current];
      this.current = this.makeSet();
      this.app.notify();
    } else open?.close();
  }

  /** Drops what was typed. What has been sent isn't called back. */
  close(): void {
    if (this.open?.isBusy) this.leave();
    else this.open?.close();
  }

  /** Opens an editor as it was left, with what was typed. False when none was left for that record. */
  goBackTo(key: string): boolean {
    const set = this.setFor(key);
    if (!set || this.open) return false;
    this.left = this.left.filter(other => other !== set);
    this.current = set;
    set.open?.reopen();
    this.app.notify();
    return true;
  }

  /** After every change of any model: what Zoho has as it was typed is done. */
  follow(): void {
    this.left = this.left.filter(({ open }) => open?.isBusy || open?.leftOver);
  }

  /** Opens the records again, or has them wait as before. */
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

  /** Somebody signs out. */
  forget(): void {
    this.pendingSalespeople.clear();
  }

  reset(): void {
    for (const editor of this.all) editor.reset();
    this.left = [];
  }

  /** What was typed there isn't wanted any more. */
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
