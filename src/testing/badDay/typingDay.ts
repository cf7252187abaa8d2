import { vi } from "vitest";
import { DocumentKind } from "../../core/documents/documentKind";
import { SearchMode } from "../../core/panel/searchMode";
import { handOff } from "../records/handOff";
import { Contacts } from "../service/zoho/zohoCustomers";
import { Documents } from "../service/zoho/zohoDocuments";
import type { Chance } from "./chance";
import { seededChance } from "./seededChance";
import { Seller } from "./seller";
import { SlowService } from "./slowService";
import { COMPOSER, type Form } from "./typingDayForm";
import { FORMS } from "./typingDayForms";
import { ITEMS, PAIR, shopOfPairs } from "./typingDayShop";

const PAUSES = [0, 0, 50, 300, 1_000, 3_000, 10_000];
/** Number of forms in a test. With more, the user would rarely return to any. */
const FORMS_A_DAY = 8;

const LINE_FIELDS = ["count", "rate"];

/** Form that is open for a certain record. */
interface Place {
  readonly name: string;
  readonly id: string;
}

/** Text last typed into a field, and not discarded. */
interface Written extends Place {
  readonly field: string;
  readonly text: string;
  readonly one: unknown;
  /** True if the text may have moved into the quote when its sheet was submitted. */
  readonly isUsed?: true;
}

/** A simulated user types into many forms and leaves them unfinished. All text must stay until it is sent or discarded. */
export class TypingDay {
  readonly diary: string[] = [];
  readonly faults: string[] = [];
  private readonly chance: Chance;
  private readonly service: SlowService;
  private readonly seller: Seller;
  private readonly names: readonly string[];
  private written: readonly Written[] = [];
  private marks = 0;
  private opened = "";

  constructor(seed: number, names?: readonly string[]) {
    this.chance = seededChance(seed);
    this.service = new SlowService(shopOfPairs(), this.chance);
    this.seller = new Seller(this.service, "FRONT-DESK");
    this.names = names ?? Array.from({ length: FORMS_A_DAY }, () => this.chance.one(Object.keys(FORMS)));
  }

  /** Loads all lists. */
  async begin(): Promise<void> {
    for (const mode of SearchMode.allCases) {
      this.seller.send("switchMode", mode);
      await vi.advanceTimersByTimeAsync(5_000);
    }
  }

  /** Fields that don't accept text, although nothing fails. */
  async deafFields(): Promise<readonly string[]> {
    const deaf: string[] = [];
    for (const name of this.names) {
      const [id = ""] = formOf(name).owners;
      await this.goBackTo(name, id);
      for (const field of Object.keys(formOf(name).entries)) {
        this.write(name, id, field);
        await vi.advanceTimersByTimeAsync(5_000);
        if (!this.written.some(each => each.name === name && each.field === field)) deaf.push(`${name}: ${field}`);
      }
    }
    return deaf;
  }

  async step(): Promise<void> {
    const { chance, seller, service } = this;
    service.isWell = false;
    if (chance.happens(0.2)) await this.happen();
    if (chance.happens(0.15)) await this.stepAside();
    const { inSight } = this;
    const isFree = !seller.app.covers.blocksPanelShortcuts;
    if (inSight && chance.happens(isFree ? 0.5 : 0.9)) this.use(inSight);
    else if (isFree) this.open(chance.one(this.names));
    await vi.advanceTimersByTimeAsync(chance.one(PAUSES));
    this.look();
  }

  /** Ends the failures and opens each form again, to look for the typed text. */
  async end(): Promise<void> {
    this.service.isWell = true;
    await this.comeBack();
    await vi.advanceTimersByTimeAsync(400_000);
    this.look();
    await this.clearPanel();
    for (const { name, id } of this.written) {
      if (!this.written.some(each => each.name === name && each.id === id)) continue;
      await this.goBackTo(name, id);
      await this.find(name);
      await this.clearPanel();
    }
    for (const each of this.written) if (!each.isUsed) this.faults.push(`${each.text} is gone: ${placeOf(each)}`);
  }

  /** Signs in, and waits until the account is loaded. */
  private async comeBack(): Promise<void> {
    const { seller } = this;
    do {
      seller.signInAgain();
      seller.app.shown();
      await vi.advanceTimersByTimeAsync(3_000);
    } while (!seller.app.connection.zoho);
  }

  /** Checks and closes everything that covers the panel. */
  private async clearPanel(): Promise<void> {
    const { seller } = this;
    for (let top = this.inSight; top && seller.app.covers.blocksPanelShortcuts; top = this.inSight) {
      await this.find(top.name);
      formOf(top.name).drop(seller, top.id);
      await vi.advanceTimersByTimeAsync(1_000);
    }
  }

  private async goBackTo(name: string, id: string): Promise<void> {
    for (const _ of "123") {
      this.open(name, id); // Tried three times, because the record may be loading, or another form may open first.
      await vi.advanceTimersByTimeAsync(5_000);
      if (formOf(name).shown(this.seller.state, this.seller)?.id !== id) await this.clearPanel();
    }
  }

  /** Topmost form. Of several side by side, the one opened last. */
  private get inSight(): Place | undefined {
    const { chance, seller, opened } = this;
    const all = this.shown;
    if (seller.app.covers.blocksPanelShortcuts) return all[0];
    return all.find(({ name }) => name === opened) ?? chance.one(all);
  }

  /** All visible forms, topmost first. */
  private get shown(): readonly (Place & { readonly texts: unknown; readonly one?: unknown })[] {
    const { seller } = this;
    const { state } = seller;
    return Object.entries(FORMS).flatMap(([name, form]) => {
      const shown = form.shown(state, seller);
      return shown ? [{ name, ...shown }] : [];
    });
  }

  private open(name: string, id = this.chance.one(formOf(name).owners)): void {
    this.diary.push(`opens ${name}, ${id}`);
    this.opened = name;
    const isInSight = formOf(name).shown(this.seller.state, this.seller) !== null;
    if (!isInSight) this.written = this.written.filter(each => each.name !== name || !each.isUsed);
    formOf(name).open(this.seller, id);
  }

  private use({ name, id }: Place): void {
    const { chance, seller } = this;
    const form = formOf(name);
    const what = chance.one(["writes", "writes", "writes", "writes", "submits", "submits", "drops", "leaves"] as const);
    if (what === "writes") {
      this.write(name, id, chance.one(Object.keys(form.entries)));
      return;
    }
    this.diary.push(`${what}: ${name}, ${id}`);
    if (what === "submits") this.submit(name, id);
    else if (what === "leaves") form.leave?.(seller);
    else {
      const isSaving = seller.state.editor?.saving ?? false; // A save can't be stopped.
      form.drop(seller, id);
      const left = name === "composer" ? "" : textsOf(name, seller); // The quote may be cleared a moment later.
      const isDropped = (each: Written) => each.name === name && each.id === id && !left.includes(each.text);
      if (!isSaving) this.written = this.written.filter(each => !isDropped(each));
    }
  }

  /** Submits a form. Forms of the composer may change the quote's lines, so text typed there is no longer expected. */
  private submit(name: string, id: string): void {
    const { submit } = formOf(name);
    submit?.(this.seller, id);
    if (!submit || id !== COMPOSER) return;
    const others = this.written.filter(each => each.name !== "composer" || !LINE_FIELDS.includes(each.field));
    this.written = others.map(each => (each.name === name ? { ...each, isUsed: true } : each));
  }

  /** Types into a field. The text is only expected later if the field accepted it, because it may be locked. */
  private write(name: string, id: string, field: string): void {
    this.marks += 1;
    const text = formOf(name).entries[field]?.(this.seller, this.marks, id) ?? "";
    const isTaken = textsOf(name, this.seller).includes(text);
    this.diary.push(`writes ${text}${isTaken ? "" : " in vain"}: ${name}, ${id}, ${field}`);
    if (!isTaken) return;
    const others = this.written.filter(each => each.name !== name || each.id !== id || each.field !== field);
    const { one } = formOf(name).shown(this.seller.state, this.seller) ?? {};
    this.written = [...others, { name, id, field, text, one }];
  }

  /** Leaves a form by hiding the panel or searching, and returns to it. */
  private async stepAside(): Promise<void> {
    const { chance, seller, inSight } = this;
    const isHiding = chance.happens(0.5);
    this.diary.push(isHiding ? "hides the panel" : "looks something up");
    if (isHiding) seller.app.hidden();
    else {
      if (inSight) formOf(inSight.name).leave?.(seller);
      if (seller.app.covers.blocksPanelShortcuts) return;
      seller.send("switchMode", chance.one(SearchMode.allCases));
      seller.send("setQuery", chance.one(["Ann", "502", "B30"]));
    }
    await vi.advanceTimersByTimeAsync(chance.one(PAUSES));
    if (isHiding) seller.app.shown();
    else if (inSight) this.open(inSight.name, inSight.id);
  }

  private async happen(): Promise<void> {
    const { chance, seller, service } = this;
    const { app } = seller;
    const happenings: { readonly [what: string]: () => void | Promise<void> } = {
      "a sync": () => seller.send("syncActiveMode"),
      "a sync of the catalog": () => app.catalogSync.sync(),
      "a colleague": () => {
        const [id, kind] = [chance.one(PAIR), chance.one(DocumentKind.allCases)];
        service.zoho.of(Documents).change(kind, id, { notes: `Call ${this.marks}` });
        service.zoho.of(Contacts).change(id, { company_name: `Company ${this.marks}` });
        service.zoho.change(ITEMS.wall, { description: `Oak ${this.marks}` });
      },
      "an assistant's quote": () => void app.assistantQuotes.receive(handOff()),
      "a search from elsewhere": () => {
        if (!app.covers.blocksPanelShortcuts) app.search.openSearch({ query: "Bob", mode: "customers" });
      },
      "an hour at lunch": async () => {
        app.hidden();
        for (let minute = 0; minute < 60; minute += 5) {
          await vi.advanceTimersByTimeAsync(300_000);
          app.tick();
        }
        app.shown();
      },
      "a walk to the demo": async () => {
        app.connection.useDemo();
        await vi.advanceTimersByTimeAsync(chance.one(PAUSES));
        app.connection.returnToConnectedCatalog();
      },
      "a sign-in that has ended": async () => {
        seller.loseSignIn();
        await vi.advanceTimersByTimeAsync(3_000);
        await this.comeBack();
      },
    };
    const what = chance.one(Object.keys(happenings));
    this.diary.push(what);
    await happenings[what]?.();
  }

  /** Checks that each typed text is still in its own form, and in no other form or request. */
  private look(): void {
    const sent = this.service.done.splice(0).map(({ route, body }) => ({ route, text: JSON.stringify(body) }));
    const shown = this.shown.map(form => ({ ...form, texts: JSON.stringify(form.texts) }));
    this.written = this.written.filter(each => {
      const { name, id, text } = each;
      const isOwn = (form: Place) => form.name === name && form.id === id;
      const isMark = text.startsWith("Mark"); // A number may appear anywhere, so its place isn't checked.
      const request = isMark && id !== COMPOSER && sent.find(({ text: body }) => body.includes(text));
      const fault = (what: string) => this.faults.push(`${text} of ${placeOf(each)} ${what}`);
      if (request && !request.text.includes(id)) fault(`went to ${request.route}`);
      for (const form of shown) {
        const isThere = form.texts.includes(text);
        if (isMark && isThere && !isOwn(form)) fault(`is in ${form.name}`);
        if (!isThere && isOwn(form) && form.one === each.one && !request && !formOf(name).unfold) fault("isn't there");
      }
      return !request;
    });
  }

  private async find(name: string): Promise<void> {
    const { seller } = this;
    formOf(name).unfold?.(seller);
    await vi.advanceTimersByTimeAsync(2_000);
    const texts = textsOf(name, seller);
    this.written = this.written.filter(each => each.name !== name || !texts.includes(each.text));
  }
}

function formOf(name: string): Form {
  const form = FORMS[name];
  if (!form) throw new Error(`There is no form “${name}”.`);
  return form;
}

function textsOf(name: string, seller: Seller): string {
  return JSON.stringify(formOf(name).shown(seller.state, seller)?.texts ?? null);
}

function placeOf({ name, id, field }: Written): string {
  return `${name}, ${id}, ${field}`;
}
