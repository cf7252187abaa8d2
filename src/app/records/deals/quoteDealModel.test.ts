/*
 * Drives the deal section of a quote through the intents that the view sends, against an in-memory
 * service. `Desk` holds a signed-in app, a quote with two deals to choose from, and the model
 * under test. A test acts, waits with `rest` until nothing is being read or changed, and compares
 * the view with what Zoho stores. `Desk.open` reads the deal at once, so tests that need another
 * starting point create a `Desk` themselves and prepare it before `show`.
 */
import { setImmediate as nextTurn } from "node:timers/promises";
import { expect, test } from "vitest";
import type { JSONObject } from "../../../core/values/json";
import { quoteDealIntents } from "../../../main/records/quoteDealIntents";
import { lookUp } from "../../../testing/people/office";
import { signedInFiles, signedInModel } from "../../../testing/people/signedIn";
import { MemoryService } from "../../../testing/service/memoryService";
import { connectionWith } from "../../../testing/service/plandrel";
import { CHANGE_DEAL, crmDeal, Deals, READ_DEAL } from "../../../testing/service/records/quoteDeals";
import { INSUFFICIENT_SCOPE, Refusal } from "../../../testing/service/routes";
import { ZohoRecords } from "../../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../../testing/service/zoho/zohoDocuments";
import type { AppModel } from "../../appModel";
import { EditAccess } from "../editAccess";
import { QuoteDealModel } from "./quoteDealModel";
import { quoteDealViewState } from "./quoteDealState";

/** Ann's quote 501 is linked to the deal for her kitchen. She has another deal for her bath. */
class Desk {
  readonly opened: string[] = [];
  readonly service = new MemoryService(new ZohoRecords());
  readonly app: AppModel;
  readonly access: EditAccess;
  readonly deal: QuoteDealModel;
  readonly send: ReturnType<typeof quoteDealIntents>;

  constructor() {
    const { zoho, transport } = this.service;
    // The quote starts out linked to deal 81, "Kitchen". Both deals belong to customer 201, so
    // both are offered.
    zoho.of(Documents).add("quotes", zohoDocument("quotes", "501", { zcrm_potential_id: "81" }));
    zoho.of(Deals).all = [crmDeal("81", "201", "Kitchen"), crmDeal("82", "201", "Bath", { driveFolderUrl: "" })];
    // Records the addresses instead of opening them, so that a test can check which pages were
    // asked for and in what order.
    const openURL = async (address: string) => void this.opened.push(address);
    this.app = signedInModel(signedInFiles(connectionWith()), { transport, platform: { openURL } });
    this.app.shown();
    this.access = new EditAccess(this.app.serviceAccess);
    // Stands in for the quote's editor: it is never saving and has nothing to reload, so nothing
    // outside the deal's model holds a change back.
    this.deal = new QuoteDealModel(this.app, this.access, { isBeingSaved: () => false, dealChanged: async () => {} });
    this.send = quoteDealIntents(this.deal);
  }

  static async open(): Promise<Desk> {
    const desk = new Desk();
    await lookUp(desk.app, "quotes", "501");
    await desk.show();
    return desk;
  }

  get view() {
    return quoteDealViewState(this.deal);
  }

  get linked(): string | null {
    return this.view?.linked?.name ?? null;
  }

  /**
   * Read from the stored quote and not from the model, to show that a change really arrived.
   */
  get inZoho(): unknown {
    return this.service.zoho.of(Documents).find("quotes", "501")?.zcrm_potential_id;
  }

  changeInZoho(changes: JSONObject): void {
    this.service.zoho.of(Documents).change("quotes", "501", changes);
  }

  /**
   * Opens the quote that the app shows, if there is one. Called again, it closes the section and
   * opens it afresh.
   */
  async show(): Promise<void> {
    const { shownQuote } = this.app;
    if (shownQuote) this.deal.open(shownQuote);
    await this.rest();
  }

  async rest(): Promise<void> {
    // Waits at least one turn, even if nothing is under way at first, and then goes on for as long
    // as a request runs.
    do await nextTurn();
    while (this.deal.isLoading || this.deal.isChanging);
  }

  /**
   * Takes the same path as a user. If changes are blocked, both intents do nothing, which some
   * tests rely on.
   */
  async link(dealID: string): Promise<void> {
    this.send.chooseQuoteDeal(dealID);
    this.send.linkQuoteDeal();
    await this.rest();
  }
}

test("a quote is linked to another deal, and to none", async () => {
  const desk = await Desk.open();
  // The list starts at the linked deal, 81. Linking it again would change nothing, so the button
  // is disabled until another is chosen.
  expect(desk.view).toMatchObject({
    linked: { name: "Kitchen", details: "D-81 · Proposal", hasDriveFolder: true, unlinkDisabled: false },
    picker: { choice: "81", options: [{ title: "D-81 · Kitchen" }, { title: "D-82 · Bath" }], linkDisabled: true },
  });
  await desk.link("82");
  expect([desk.linked, desk.inZoho, desk.app.toast.text]).toEqual(["Bath", "82", "Deal linked"]);
  desk.send.unlinkQuoteDeal();
  await desk.rest();
  expect([desk.linked, desk.inZoho, desk.app.toast.text]).toEqual([null, undefined, "Deal unlinked"]);
  expect(desk.view?.none).toBe("This quote isn't linked to a deal.");
});

test("a change is sent once, however often it is asked for", async () => {
  const desk = await Desk.open();
  // Keeps the first change under way while the others are asked for.
  const release = desk.service.hold(CHANGE_DEAL);
  desk.send.chooseQuoteDeal("82");
  desk.send.linkQuoteDeal();
  // From here on `isChanging` is true, so a second link, an unlink and a reload are all turned
  // down. None of them waits for its turn either, as the single request counted below shows.
  desk.send.linkQuoteDeal();
  desk.send.unlinkQuoteDeal();
  desk.send.reopenQuoteDeal();
  // This promise is what the app can wait for before it quits. It is null again once the change is
  // through.
  expect(desk.deal.settled).not.toBeNull();
  release();
  await desk.rest();
  expect([desk.linked, desk.deal.settled, desk.service.askedOf(CHANGE_DEAL).length]).toEqual(["Bath", null, 1]);
});

test.each([
  {
    what: "somebody else has changed the deal",
    // The model still believes in deal 81 and sends that along with the change, so the service can
    // notice the difference.
    goWrong: (desk: Desk) => desk.changeInZoho({ zcrm_potential_id: undefined }),
    said: "This quote's deal changed in Zoho",
    after: null,
  },
  {
    what: "nobody can tell what became of a change",
    // The change is stored but its answer is lost. Reading again therefore finds "Bath", although
    // the user saw an error.
    goWrong: (desk: Desk) => desk.service.next(CHANGE_DEAL, { answer: "dropped", landed: true }),
    said: "Tessan couldn't tell whether the quote's deal changed.",
    after: "Bath",
  },
])("when $what, it is read again before the next change", async ({ goWrong, said, after }) => {
  const desk = await Desk.open();
  goWrong(desk);
  await desk.link("82");
  expect(desk.view).toMatchObject({ message: expect.stringContaining(said), showReopen: true });
  // Neither this nor the unlink below sends anything, because the known deal may be wrong. The
  // count stays at one.
  await desk.link("82");
  desk.send.unlinkQuoteDeal();
  expect(desk.service.askedOf(CHANGE_DEAL)).toHaveLength(1);
  // The first attempt to read again fails too. The old deal stays visible but can't be changed,
  // and another attempt is offered.
  desk.service.next(READ_DEAL, { answer: "dropped" });
  desk.send.reopenQuoteDeal();
  await desk.rest();
  expect(desk.view).toMatchObject({ linked: { unlinkDisabled: true }, picker: null, showReopen: true });
  desk.send.reopenQuoteDeal();
  await desk.rest();
  expect(desk.view).toMatchObject({ message: null, showReopen: false, picker: { disabled: false } });
  expect(desk.linked).toBe(after);
});

test("after a refusal the deal is as it was, and can be changed", async () => {
  const desk = await Desk.open();
  // A plain refusal says for certain that nothing changed. So the deal needn't be read again, and
  // the second attempt goes through.
  desk.service.next(CHANGE_DEAL, { answer: new Refusal(400, { error: "The quote is locked." }) });
  await desk.link("82");
  expect(desk.view).toMatchObject({ message: "The quote is locked.", showReopen: false, linked: { name: "Kitchen" } });
  await desk.link("82");
  expect([desk.linked, desk.view?.message]).toEqual(["Bath", null]);
});

test("whoever may not edit quotes is told by the editor, and nothing more is asked", async () => {
  // Not `Desk.open`, since the refusal has to be in place before the deal is first read.
  const desk = new Desk();
  desk.service.always(READ_DEAL, { answer: INSUFFICIENT_SCOPE });
  await lookUp(desk.app, "quotes", "501");
  await desk.show();
  expect(desk.access.blocker("sales")).toContain("This sign-in doesn't allow that.");
  // The message is null although the read failed: the quote's editor already shows the reason, and
  // it isn't told twice.
  expect(desk.view).toMatchObject({ message: null, showReopen: false, linked: null });
  // With the refusal remembered, `open` stops before it takes the quote. There is no view then,
  // and no second request.
  await desk.show();
  expect([desk.view, desk.service.askedOf(READ_DEAL).length]).toEqual([null, 1]);
});

test("what comes for a quote that is closed lands nowhere", async () => {
  const desk = await Desk.open();
  const release = desk.service.hold(READ_DEAL);
  desk.send.reopenQuoteDeal();
  // Closing cancels the read that is still held. Its answer arrives afterwards and must not bring
  // the section back.
  desk.deal.close();
  release();
  await desk.rest();
  expect([desk.view, desk.deal.state]).toEqual([null, null]);
});

test.each([
  [{ status: "invoiced" }, { connected: true }, "The deal of a quote that is invoiced can't be changed."],
  [{}, { connected: false, message: "Connect Zoho CRM in the Plandrel." }, "Connect Zoho CRM in the Plandrel."],
])("with %j and a CRM that is %j there is nothing to choose", async (changes, crm, said) => {
  const desk = new Desk();
  // Changed before the app looks the quote up, so that app and service agree on the status.
  desk.changeInZoho(changes);
  desk.service.zoho.of(Deals).crm = crm;
  await lookUp(desk.app, "quotes", "501");
  await desk.show();
  // The linked deal is still shown, but without a way to unlink it, and the note tells why.
  expect(desk.view).toMatchObject({ note: said, picker: null, linked: { showUnlink: false } });
});

test("only the linked deal's own pages are opened", async () => {
  const desk = await Desk.open();
  // The last two aren't names of pages and are ignored: the name has to match exactly, and an
  // address can't be passed in.
  for (const page of ["crm", "drive", "CRM", "https://pages.example"]) desk.send.openQuoteDealLink(page);
  await desk.link("82");
  // The expected list has two addresses, both of the first deal, so asking for this deal's folder
  // opened nothing.
  desk.send.openQuoteDealLink("drive");
  await desk.rest();
  expect(desk.opened).toEqual([expect.stringContaining("crm.zoho.com"), expect.stringContaining("drive.google.com")]);
});

test("the demo keeps what was linked, and sends nothing", async () => {
  const desk = new Desk();
  desk.app.connection.useDemo();
  desk.app.search.search("", "quotes");
  await desk.show();
  // Takes the second of the deals offered, as the first may be the one already linked.
  const [, laundry] = desk.view?.picker?.options ?? [];
  await desk.link(laundry?.value ?? "");
  expect([desk.linked, desk.app.toast.text]).toEqual([expect.stringContaining("laundry room"), "Deal linked"]);
  // Closing clears the model's state, so the deal seen after opening again comes from what the
  // demo kept for this quote.
  desk.deal.close();
  await desk.show();
  expect(desk.linked).toContain("laundry room");
  expect([...desk.service.askedOf(READ_DEAL), ...desk.service.askedOf(CHANGE_DEAL)]).toEqual([]);
});
