import type { AmountChanges } from "../../core/records/documents/amountChanges";
import type { EditResult } from "../../core/records/editorView";
import { newsOfRecord } from "../../core/records/newsOfRecord";
import { RecordEditError } from "../../core/records/recordWrite";
import { isLeftOut, onceSaved, type Retyped, typedOver } from "../../core/records/typedOver";
import { describe, TessanError } from "../../core/values/errors";
import { joinPresent } from "../../core/values/text";
import { recordsOf } from "../../core/zoho/zohoClient";
import type { AppModel } from "../appModel";
import { SingleTask } from "../http/singleTask";
import type { EditAccess, EditGrant } from "./editAccess";

/** In milliseconds. For so long, a save whose answer was lost may still be under way. */
export const SETTLING_TIME = 5_000;

const ALREADY_SAVED: EditResult = { text: "Zoho has the changes that you made.", isPartial: false };
const NOT_AS_TYPED = "Zoho doesn't have all of it as you typed it. Check what it has now.";
const NOT_THERE = "Zoho doesn't have your changes yet. Save them again.";
const SAVED_BEFORE: EditResult = { text: "Saved, but not what you typed after that. Save again.", isPartial: true };

/** A record as it was read for editing. */
interface EditedView {
  /** Why it can't be changed now. */
  readonly blocked: string | null;
}

/** What a form comes to. */
export interface CheckedForm<Input> {
  /** Null while something that was typed can't be read. */
  readonly input: Input | null;
  readonly problems: readonly string[];
  readonly hasChanges: boolean;
}

/** What somebody has typed, with nothing in it that was still on its way. */
export interface TypedForm<Form> {
  readonly form: Form;
  /** What they have to know of it, or null. */
  readonly notice: string | null;
  /** What of it was sent. Nobody knows whether that was saved. */
  readonly inDoubt?: Form | null;
}

interface Confirmation<Input, Changes> {
  readonly changes: Changes;
  /** Exactly what was confirmed is sent. */
  readonly input: Input;
}

/** A record as people know it. */
interface NamedRecord {
  /** "Quote" */
  readonly what: string;
  /** "QT-00402" */
  readonly name: string;
  readonly id: string;
  /** Whose it is. */
  readonly customerID?: string | null;
}

/** What the editors need between them. */
export type EditorSurroundings = Pick<
  AppModel,
  | "addresses"
  | "catalog"
  | "catalogSync"
  | "connection"
  | "customers"
  | "documents"
  | "editors"
  | "notify"
  | "options"
  | "outdatedQuotes"
  | "payments"
  | "quote"
  | "quoteRequests"
  | "refunds"
  | "refusals"
  | "search"
  | "serviceAccess"
  | "toast"
>;

/**
 * The life that all editors have. A record is read, changed, saved in one write, and read again when nobody can tell
 * what became of that. Whoever leaves it meanwhile comes back to the same one, so a record has one save under way at most.
 * `Form` is the record as it was read, with what was typed over it, and `Changes` what the person confirms first.
 */
export abstract class EditorModel<Target, Form extends { readonly read: EditedView }, Input, Changes = AmountChanges> {
  /** Null while the editor is closed. */
  target: Target | null = null;
  /** Null until the record has been read. It stays in sight while that is read again. */
  form: Form | null = null;
  /** What the last save did, until something is typed. */
  result: EditResult | null = null;
  /** Shown until the person confirms it, or types something. */
  confirmation: Confirmation<Input, Changes> | null = null;
  /** The form is of the record as it was opened last. */
  private isRead = false;
  private failure: unknown = null;
  /** What was sent and not answered, until the record has been read again. */
  private inDoubt: Form | null = null;
  /** What others have changed under what was typed. It stays until that is saved: whoever goes on typing overlooks it. */
  private news = "";
  /** What was typed before the record had to be opened again, until that has been read. */
  private typedBefore: TypedForm<Form> | null = null;
  private readonly reading = new SingleTask();
  private readonly saving = new SingleTask();

  constructor(
    protected readonly app: EditorSurroundings,
    protected readonly access: EditAccess,
  ) {}

  get isDemo(): boolean {
    return this.app.connection.isDemo;
  }

  /** Why no such record can be edited now. The person can do something about it in Settings. */
  get blocker(): string | null {
    return this.target && !this.isDemo ? this.access.blocker(this.grantFor(this.target)) : null;
  }

  protected abstract nameOf(target: Target): NamedRecord;
  /** What the service has to let the sign-in change. */
  protected abstract grantFor(target: Target): EditGrant;
  protected abstract read(target: Target, signal: AbortSignal): Promise<Form["read"]>;
  protected abstract formOf(view: Form["read"]): Form;
  protected abstract check(form: Form): CheckedForm<Input>;
  /** What the person has to confirm first. Null for nothing. */
  protected abstract changesToConfirm(form: Form, input: Input): Changes | null;
  protected abstract confirmed(input: Input, changes: Changes): Input;
  /** Sends it once, and gives the record as Zoho has it then. */
  protected abstract write(target: Target, form: Form, input: Input): Promise<Form["read"]>;
  /** The record is as Zoho has it, for the panel to show. */
  protected abstract saved(target: Target, view: Form["read"]): void;
  protected abstract outcome(view: Form["read"]): EditResult;

  get isOpen(): boolean {
    return this.target !== null;
  }

  get isLoading(): boolean {
    return this.reading.isUnderWay;
  }

  get isSaving(): boolean {
    return this.saving.isUnderWay;
  }

  /** Something is on its way to Zoho. */
  get isBusy(): boolean {
    return this.isSaving;
  }

  /** For a quit: done when the save under way has been answered. */
  get settled(): Promise<void> | null {
    return this.isSaving ? this.saving.settled : null;
  }

  /** The record changed in Zoho, or a save may have landed. */
  get needsReopen(): boolean {
    return this.failure instanceof RecordEditError;
  }

  get canReopen(): boolean {
    return this.isOpen && !this.isSaving && (this.needsReopen || !(this.isRead || this.isLoading || this.blocker));
  }

  /** A blocker says better why something failed. */
  get message(): string | null {
    if (this.blocker && !this.needsReopen) return null;
    const news = this.isSaving || this.needsReopen ? "" : this.news;
    return joinPresent([news, this.failure === null ? "" : describe(this.failure)], " ") || null;
  }

  get isLocked(): boolean {
    return this.isSaving || !this.takesChanges;
  }

  get notEditable(): string | null {
    return this.isRead ? (this.form?.read.blocked ?? null) : null;
  }

  get hasChanges(): boolean {
    return this.checked?.hasChanges ?? false;
  }

  get problems(): readonly string[] {
    return this.checked?.problems ?? [];
  }

  get canSave(): boolean {
    return !this.isLocked && this.hasChanges && this.problems.length === 0;
  }

  /** Closing it would drop something. A save under way keeps it open. */
  get holdsWork(): boolean {
    return !this.isSaving && this.unsaved !== null;
  }

  /** The record that is open. */
  get named(): NamedRecord | null {
    return this.target && this.nameOf(this.target);
  }

  /** The records that its save changes, and the customer whose they are. */
  get changing(): readonly string[] {
    const { id, customerID } = this.named ?? {};
    return [...(id ? [id] : []), ...(customerID ? [recordsOf(customerID)] : [])];
  }

  /** What whoever has left it needs to know by now, or null. */
  get leftOver(): string | null {
    const { failure, result, named } = this;
    if (this.isBusy || !named) return null;
    const { name } = named;
    if (result?.isPartial) return `${name}: ${result.text}`;
    if (failure instanceof RecordEditError && failure.kind === "uncertain") {
      return failure.saved ? `${name}: ${failure.message}` : `It isn't known whether Zoho has your changes to ${name}.`;
    }
    if (!this.holdsWork) return null;
    if (failure === null) return `Not saved yet: your changes to ${name}.`;
    return joinPresent([`Your changes to ${name} weren't saved.`, this.needsReopen ? "" : describe(failure)], " ");
  }

  /** Opens the record again as it is now, with what has been typed. Null while nothing has. */
  get resumption(): (() => void) | null {
    const { target, unsaved } = this;
    if (!target || !unsaved) return null;
    return () => {
      this.open(target);
      this.typedBefore = unsaved;
      this.form = unsaved.form; // In sight, also when the record can't be read any more.
    };
  }

  open(target: Target): void {
    if (this.isOpen || this.app.editors.goBackTo(keyOf(this.nameOf(target)))) return;
    this.target = target;
    this.opened(target);
    this.load();
  }

  /** What wasn't saved stays. */
  reopen(): void {
    if (!this.canReopen) return;
    this.typedBefore = this.unsaved;
    this.load();
  }

  /** Not before a save has been answered. */
  close(): void {
    if (!this.isBusy) this.reset();
  }

  /** Another organization begins, or nobody is signed in. What a save under way comes to has to be looked up. */
  reset(): void {
    if (this.isBusy && this.named) this.app.refusals.addAlone(leftBehind(this.named));
    this.reading.cancel();
    this.saving.cancel();
    this.target = null;
    this.form = null;
    this.typedBefore = null;
    this.begin();
    this.notify();
  }

  save(): void {
    const { sendable: form } = this;
    const input = this.canSave ? this.checked?.input : null;
    if (!form || !input) {
      // What is wrong, or has been saved, stands there already.
      if (!this.isLocked && !this.hasChanges && !this.result) this.refuse("There is nothing to save.");
      return;
    }
    const changes = this.changesToConfirm(form, input);
    if (changes) this.confirmation = { changes, input };
    else this.send(form, input);
    this.notify();
  }

  confirmSave(): void {
    const { sendable: form, confirmation } = this;
    if (!form || !confirmation) return;
    if (this.canSave) this.send(form, this.confirmed(confirmation.input, confirmation.changes));
    else this.confirmation = null; // What has come up meanwhile is mended in the form.
    this.notify();
  }

  cancelConfirmation(): void {
    this.confirmation = null;
    this.notify();
  }

  /** A letter may come after the save that it was too late for. It stays if that fails, since the page shows it. */
  protected edit(change: (form: Form) => Form): void {
    if (!this.form || !this.takesChanges) return;
    const changed = change(this.form);
    if (changed === this.form) return;
    this.form = changed;
    this.result = null;
    this.confirmation = null;
    this.failure = null;
    this.notify();
  }

  /** An answer that somebody waits for lands in the form that they left, and where nothing can be typed now. */
  protected fillIn(change: (form: Form) => Form): void {
    if (this.takesChanges) this.edit(change);
    else if (this.form) {
      this.form = change(this.form);
      this.notify();
    }
  }

  /** Says why something can't be done. It is gone with the next change. */
  protected refuse(message: string): void {
    this.failure = TessanError.message(message);
    this.notify();
  }

  /** What was typed over the record as it was, over the record as it is now. */
  protected typedOver(forms: Retyped<Form>): Form {
    return typedOver(forms);
  }

  /** What others have changed under what was typed. Empty for nothing. */
  protected newsOf(forms: Retyped<Form>, seen: Form): string {
    return newsOfRecord(forms, seen, key => this.labelOf(forms.now.read, key));
  }

  /** What people call a part of the form that only this record has, such as a line. */
  protected labelOf(_read: Form["read"], _key: string): string | null {
    return null;
  }

  /** Without what this sign-in can't save. That stays typed, for another one. */
  protected sendablePart(form: Form): Form {
    return form;
  }

  /** Somebody has changed something, be it that it can be saved now or not. */
  protected isTyped(form: Form): boolean {
    return this.check(form).hasChanges;
  }

  /** For a form in which something is still on its way. */
  protected resting(form: Form): TypedForm<Form> {
    return { form, notice: null };
  }

  protected show(view: Form["read"]): void {
    this.form = this.formOf(view);
    this.isRead = true;
  }

  /** For what else is read with it. */
  protected opened(_target: Target): void {}

  /** The panel may show it otherwise than Zoho has it. A save may be under way for so many milliseconds more. */
  protected outdated(_target: Target, _settlingTime: number): void {}

  /** Whoever has left it doesn't find out from it what Zoho has, so the panel reads what may have changed there. */
  protected saveFailed(target: Target, error: unknown): void {
    if (error instanceof RecordEditError) this.outdated(target, error.kind === "uncertain" ? SETTLING_TIME : 0);
  }

  protected notify(): void {
    this.app.notify();
  }

  /** All but the record and its form begins anew. */
  protected begin(): void {
    this.isRead = false;
    this.failure = null;
    this.inDoubt = null;
    this.news = "";
    this.result = null;
    this.confirmation = null;
  }

  private get takesChanges(): boolean {
    return this.isRead && !this.needsReopen && this.blocker === null && this.notEditable === null;
  }

  private get unsaved(): TypedForm<Form> | null {
    const { form, inDoubt } = this;
    return this.typedBefore ?? (form && this.isTyped(form) ? { ...this.resting(form), inDoubt } : null);
  }

  private get sendable(): Form | null {
    return this.form && this.sendablePart(this.form);
  }

  private get checked(): CheckedForm<Input> | null {
    const { sendable } = this;
    return sendable && this.check(sendable);
  }

  private load(): void {
    const { target } = this;
    this.begin();
    if (target && !this.blocker) {
      const read = async (signal: AbortSignal) => {
        await this.app.editors.savesOf([this.nameOf(target).id]); // Of a payment, say, that changes this invoice.
        return this.read(target, signal);
      };
      this.reading.start(read, {
        done: view => {
          this.show(view);
          if (this.typedBefore) this.typeAgain(this.typedBefore);
          this.notify();
        },
        failed: error => this.fail(error),
      });
    }
    this.notify();
  }

  /** A save whose answer was lost may have landed, and colleagues may have changed the record. */
  private typeAgain({ form: typed, notice, inDoubt = null }: TypedForm<Form>): void {
    this.typedBefore = null;
    const { form: now } = this;
    if (!now) return;
    const found = this.formOf(typed.read);
    const sent = inDoubt && { typed: inDoubt, before: found, now };
    const landed = sent && !this.isTyped(this.typedOver(sent)) ? sent : null;
    const over = this.typedOver({ typed, before: landed?.typed ?? found, now });
    // 77 typed where the record has 77.00 by now is no change of it, and nobody else's either.
    const form = this.isTyped(over) ? over : now;
    this.form = form;
    const news = this.newsOf({ typed, before: landed ? onceSaved(landed) : found, now }, form);
    const isLeft = this.isTyped(form);
    this.news = joinPresent([news && changed(news), isLeft ? this.toDo(news, sent !== landed) : ""], " ");
    if (notice) this.refuse(notice);
    else if (isLeft && landed) this.result = SAVED_BEFORE;
    else if (!isLeft && !this.news) this.result = ALREADY_SAVED;
  }

  private toDo(news: string, isLost: boolean): string {
    const isTooLate = !this.hasChanges && this.sendable === this.form;
    if (this.notEditable !== null || isTooLate) return "What you typed can't be saved any more.";
    if (news) return "Check it before you save.";
    return isLost ? NOT_THERE : "";
  }

  private fail(error: unknown): void {
    this.failure = error;
    this.notify();
  }

  private send(form: Form, input: Input): void {
    const { target } = this;
    if (!target) return;
    this.confirmation = null;
    this.failure = null;
    this.result = null;
    this.inDoubt = form;
    // Nothing stops it once it is sent: an answer that nobody waits for still tells what became of it.
    this.saving.start(() => this.write(target, form, input), {
      done: view => this.land(target, form, view),
      failed: error => {
        if (!(error instanceof RecordEditError && error.kind === "uncertain")) this.inDoubt = null;
        this.saveFailed(target, error);
        this.fail(error);
      },
    });
  }

  private land(target: Target, sent: Form, view: Form["read"]): void {
    const late = this.form && this.form !== sent ? this.resting(this.form) : null;
    this.failure = null; // Of a street that was picked meanwhile.
    this.inDoubt = null;
    this.news = "";
    this.show(view);
    const isAsSent = this.isAsSent(sent);
    const { text, isPartial } = this.outcome(view);
    this.result = isAsSent ? { text, isPartial } : { text: `${text} ${NOT_AS_TYPED}`, isPartial: true };
    if (late) this.typeLate(late, sent);
    this.saved(target, view);
    const { what, name } = this.nameOf(target);
    const isInSight = this.app.editors.isInSight(this);
    this.app.toast.show(isAsSent ? `${isInSight ? what : name} saved` : NOT_AS_TYPED, !isAsSent);
    this.notify();
  }

  /** Zoho can take a save, and leave some of it as it was. */
  private isAsSent(typed: Form): boolean {
    const { form: now } = this;
    if (!now) return true;
    const before = this.formOf(typed.read);
    const over = this.typedOver({ typed, before, now });
    return !this.check(over).hasChanges || !isLeftOut({ typed: over, before, now });
  }

  /** What was typed after the save had been sent isn't in it. */
  private typeLate({ form: typed, notice }: TypedForm<Form>, sent: Form): void {
    if (!this.form) return;
    this.form = this.typedOver({ typed, before: sent, now: this.form });
    if (this.hasChanges) this.result = SAVED_BEFORE;
    if (notice) this.refuse(notice);
  }
}

/** Among the records of all editors. */
export function keyOf({ what, id }: NamedRecord): string {
  return `${what} ${id}`;
}

function leftBehind({ what, name }: NamedRecord): string {
  const noun = what.toLowerCase();
  return `${name}: The Plandrel sign-in or Zoho organization changed while the ${noun} was being saved. Reopen the ${noun} to see what Zoho has before saving again.`;
}

function changed(news: string): string {
  return `This record has changed since you began to edit it: ${news}.`;
}
