import type { AmountChanges } from "../../core/records/documents/amountChanges";
import type { EditResult } from "../../core/records/editorView";
import { newsOfRecord } from "../../core/records/newsOfRecord";
import { RecordEditError } from "../../core/records/recordWrite";
import { asKnownToUser, isLeftOut, type MergeInput, typedOver } from "../../core/records/typedOver";
import { describe, TessanError } from "../../core/values/errors";
import { joinPresent } from "../../core/values/text";
import { recordsOf } from "../../core/zoho/zohoClient";
import type { AppModel } from "../appModel";
import { SingleTask } from "../http/singleTask";
import type { EditAccess, EditGrant } from "./editAccess";

/** Ms for which Zoho may still be processing a save whose response was lost. */
export const SETTLING_TIME = 5_000;

const ALREADY_SAVED: EditResult = { text: "Zoho has the changes that you made.", isPartial: false };
const NOT_AS_TYPED = "Zoho doesn't have all of it as you typed it. Check what it has now.";
const NOT_THERE = "Zoho doesn't have your changes yet. Save them again.";
const SAVED_BEFORE: EditResult = { text: "Saved, but not what you typed after that. Save again.", isPartial: true };

/** Data that every editor reads with its record. */
interface EditedView {
  /** Why the record can't be edited now. Null if it can. */
  readonly blocked: string | null;
}

/** Result of validating an editor's form. */
export interface CheckedForm<Input> {
  /** Data to save. Null while a field is invalid. */
  readonly input: Input | null;
  readonly problems: readonly string[];
  readonly hasChanges: boolean;
}

/**
 * The user's unsaved changes, kept for example during a reload. Leaves out values that the app is still looking up,
 * such as a street's city.
 */
export interface TypedForm<Form> {
  readonly form: Form;
  /** Tells the user what was left out of the form. Null if nothing was. */
  readonly notice: string | null;
  /** Form that was sent in a save with an unknown outcome. Null if there was no such save. */
  readonly inDoubt?: Form | null;
}

interface Confirmation<Input, Changes> {
  readonly changes: Changes;
  /** Data to send once the user has confirmed the changes. */
  readonly input: Input;
}

/** Type, number and IDs of a record, for messages about it. */
interface NamedRecord {
  /** Type of the record, such as "Quote". */
  readonly what: string;
  /** Number or name of the record, such as "QT-00402". */
  readonly name: string;
  readonly id: string;
  readonly customerID?: string | null;
}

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

/** Base class of the record editors. Loads a record into a form, and saves all of the user's changes with one request. */
export abstract class EditorModel<Target, Form extends { readonly read: EditedView }, Input, Changes = AmountChanges> {
  /** Record being edited. Null while the editor is closed. */
  target: Target | null = null;
  /** Null until the record has been read. Stays on screen during a reload. */
  form: Form | null = null;
  /** Outcome of the last save. Cleared when the user changes a field. */
  result: EditResult | null = null;
  /** Changes waiting for the user's confirmation. Dropped when the user changes a field. */
  confirmation: Confirmation<Input, Changes> | null = null;
  /** False while `form` is missing or may be stale, as during a reload. */
  private isRead = false;
  private failure: unknown = null;
  /** Form as last sent, kept while the outcome of the save is unknown. */
  private inDoubt: Form | null = null;
  /**
   * Message about changes made by others while the user was editing. Typing doesn't remove it, since the user may have
   * overlooked it.
   */
  private news = "";
  /** Unsaved changes kept during a reload, to apply to the newly read record. */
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

  /**
   * Why this type of record can't be edited with the current sign-in. Null if it can. The user can fix the cause in
   * Settings.
   */
  get blocker(): string | null {
    return this.target && !this.isDemo ? this.access.blocker(this.grantFor(this.target)) : null;
  }

  protected abstract nameOf(target: Target): NamedRecord;
  /** Permission that the sign-in needs for editing the record. */
  protected abstract grantFor(target: Target): EditGrant;
  protected abstract read(target: Target, signal: AbortSignal): Promise<Form["read"]>;
  protected abstract formOf(view: Form["read"]): Form;
  protected abstract check(form: Form): CheckedForm<Input>;
  /** Changes that the user has to confirm before saving. Null if there are none. */
  protected abstract changesToConfirm(form: Form, input: Input): Changes | null;
  protected abstract confirmed(input: Input, changes: Changes): Input;
  /** Saves the record without retries, and returns it as Zoho now has it. */
  protected abstract write(target: Target, form: Form, input: Input): Promise<Form["read"]>;
  /** Updates the record in the panel after a successful save. */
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

  /** True while a save is in flight. For quotes, this includes a change of the CRM deal. */
  get isBusy(): boolean {
    return this.isSaving;
  }

  /** Lets the app wait for a save in flight before it quits. Null if there is none. */
  get settled(): Promise<void> | null {
    return this.isSaving ? this.saving.settled : null;
  }

  /** True if the record has to be read again: it has changed in Zoho, or the outcome of a save is unknown. */
  get needsReopen(): boolean {
    return this.failure instanceof RecordEditError;
  }

  get canReopen(): boolean {
    return this.isOpen && !this.isSaving && (this.needsReopen || !(this.isRead || this.isLoading || this.blocker));
  }

  /** Error, or message about changes made by others. Null if there is none, or if `blocker` explains the problem better. */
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

  /** True if closing the editor would lose unsaved changes. False during a save, because the editor is then kept. */
  get holdsWork(): boolean {
    return !this.isSaving && this.unsaved !== null;
  }

  /** Type, number and IDs of the record being edited. Null while the editor is closed. */
  get named(): NamedRecord | null {
    return this.target && this.nameOf(this.target);
  }

  /** Keys of the records that a save can change: the edited record, and all records of its customer. */
  get affectedIDs(): readonly string[] {
    const { id, customerID } = this.named ?? {};
    return [...(id ? [id] : []), ...(customerID ? [recordsOf(customerID)] : [])];
  }

  /** Message for a user who has left the editor before everything was saved. Null if nothing needs attention. */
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

  /** Function that reopens the record with its unsaved changes after the next sign-in. Null if there are none. */
  get resumption(): (() => void) | null {
    const { target, unsaved } = this;
    if (!target || !unsaved) return null;
    return () => {
      this.open(target);
      this.typedBefore = unsaved;
      this.form = unsaved.form; // Visible even if the record can't be read again.
    };
  }

  open(target: Target): void {
    if (this.isOpen || this.app.editors.goBackTo(keyOf(this.nameOf(target)))) return;
    this.target = target;
    this.opened(target);
    this.load();
  }

  /** Reads the record again and keeps unsaved changes. */
  reopen(): void {
    if (!this.canReopen) return;
    this.typedBefore = this.unsaved;
    this.load();
  }

  /** Closes the editor and discards unsaved changes. Does nothing while a save is in flight. */
  close(): void {
    if (!this.isBusy) this.reset();
  }

  /** Closes the editor and discards unsaved changes. If a save is in flight, asks the user to check its outcome. */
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
      // The form already shows its errors, or the result of the last save.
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
    else this.confirmation = null; // Back to the form, which shows the new problem.
    this.notify();
  }

  cancelConfirmation(): void {
    this.confirmation = null;
    this.notify();
  }

  /**
   * Applies a change that the user made on the page. Accepts typing even during a save, and keeps it as an unsaved
   * change.
   */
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

  /** Fills in data that arrives late, such as the city of a picked street. Works even while the form is locked. */
  protected fillIn(change: (form: Form) => Form): void {
    if (this.takesChanges) this.edit(change);
    else if (this.form) {
      this.form = change(this.form);
      this.notify();
    }
  }

  /** Shows an error until the user changes a field. */
  protected refuse(message: string): void {
    this.failure = TessanError.message(message);
    this.notify();
  }

  /** Merges the user's changes into the newly read record. */
  protected typedOver(forms: MergeInput<Form>): Form {
    return typedOver(forms);
  }

  /** Lists what others have changed while the user was editing, such as "the notes". Empty if nothing has changed. */
  protected newsOf(forms: MergeInput<Form>, seen: Form): string {
    return newsOfRecord(forms, seen, key => this.labelOf(forms.now.read, key));
  }

  /**
   * Name of a form field that only some records have, such as "the amount applied to INV-00042". Null for standard
   * fields.
   */
  protected labelOf(_read: Form["read"], _key: string): string | null {
    return null;
  }

  /**
   * Subclasses override this to leave out changes that the user isn't allowed to save. By default, the whole form is
   * sent.
   */
  protected sendablePart(form: Form): Form {
    return form;
  }

  /** True if the user has changed anything, even if it can't be saved now. */
  protected isTyped(form: Form): boolean {
    return this.check(form).hasChanges;
  }

  /**
   * Subclasses override this to leave out values that are still loading, such as the city of a picked street. By
   * default, nothing is left out.
   */
  protected withoutPending(form: Form): TypedForm<Form> {
    return { form, notice: null };
  }

  protected show(view: Form["read"]): void {
    this.form = this.formOf(view);
    this.isRead = true;
  }

  /** Hook for loading related data when a record is opened. */
  protected opened(_target: Target): void {}

  /**
   * Subclasses override this to mark the record in the panel as outdated. `_settlingTime`: ms for which Zoho may still
   * be processing a save.
   */
  protected outdated(_target: Target, _settlingTime: number): void {}

  /** Reloads the record in the panel if it may have changed in Zoho despite the failed save. */
  protected saveFailed(target: Target, error: unknown): void {
    if (error instanceof RecordEditError) this.outdated(target, error.kind === "uncertain" ? SETTLING_TIME : 0);
  }

  protected notify(): void {
    this.app.notify();
  }

  /** Clears the messages and results of the last load and save. */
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
    return this.typedBefore ?? (form && this.isTyped(form) ? { ...this.withoutPending(form), inDoubt } : null);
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
        await this.app.editors.savesOf([this.nameOf(target).id]); // A payment's editor may be changing this invoice.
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

  /**
   * Applies the user's unsaved changes to the newly loaded record, and tells the user what colleagues have changed in
   * it.
   */
  private typeAgain({ form: typed, notice, inDoubt = null }: TypedForm<Form>): void {
    this.typedBefore = null;
    const { form: now } = this;
    if (!now) return;
    const found = this.formOf(typed.read);
    const sent = inDoubt && { typed: inDoubt, before: found, now };
    const landed = sent && !this.isTyped(this.typedOver(sent)) ? sent : null;
    const over = this.typedOver({ typed, before: landed?.typed ?? found, now });
    // Values that differ only in notation, such as 77 and 77.00, don't count as a change.
    const form = this.isTyped(over) ? over : now;
    this.form = form;
    const news = this.newsOf({ typed, before: landed ? asKnownToUser(landed) : found, now }, form);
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
    // Never cancelled once sent, because only the response tells whether the changes were saved.
    this.saving.start(() => this.write(target, form, input), {
      done: view => this.saveSucceeded(target, form, view),
      failed: error => {
        if (!(error instanceof RecordEditError && error.kind === "uncertain")) this.inDoubt = null;
        this.saveFailed(target, error);
        this.fail(error);
      },
    });
  }

  private saveSucceeded(target: Target, sent: Form, view: Form["read"]): void {
    const late = this.form && this.form !== sent ? this.withoutPending(this.form) : null;
    this.failure = null; // Clears an error about a street picked during the save.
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

  /** False if Zoho accepted the save but left some of the fields unchanged. */
  private isAsSent(typed: Form): boolean {
    const { form: now } = this;
    if (!now) return true;
    const before = this.formOf(typed.read);
    const over = this.typedOver({ typed, before, now });
    return !this.check(over).hasChanges || !isLeftOut({ typed: over, before, now });
  }

  /** Keeps changes typed during the save, which weren't sent. */
  private typeLate({ form: typed, notice }: TypedForm<Form>, sent: Form): void {
    if (!this.form) return;
    this.form = this.typedOver({ typed, before: sent, now: this.form });
    if (this.hasChanges) this.result = SAVED_BEFORE;
    if (notice) this.refuse(notice);
  }
}

/** Key that identifies a record in all editors. */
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
