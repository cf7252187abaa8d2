import { afterEach, expect, test, vi } from "vitest";
import { objectArray } from "../../core/values/json";
import { demoModel } from "../../testing/models";
import { atRest } from "../../testing/office";
import { lineID, Quoting, TAXES } from "../../testing/quoting";
import type { Fault } from "../../testing/service/faults";
import { zohoSays } from "../../testing/service/zoho";
import { LOCATION_IDS, PRICE_LIST_IDS, TAX_IDS } from "../../testing/service/zohoBooks";
import { Documents } from "../../testing/service/zohoDocuments";
import { CREATE_ESTIMATE } from "../../testing/service/zohoEstimates";
import { clock } from "../http/runtime";

const B30 = lineID("B30_WS");

afterEach(() => void vi.restoreAllMocks());

async function readyToCreate(): Promise<Quoting> {
  const at = await Quoting.with("B30_WS", "HINGE_SC");
  await at.choose("Ann");
  return at;
}

/** Gives the number of the quote that Quotes shows afterwards, and goes back to the composer. */
async function create(at: Quoting): Promise<string | null> {
  at.send.createOrOpenQuoteDraft();
  await at.atRest();
  const shown = at.app.activeDocument?.selected?.number ?? null;
  at.app.quoteActions.showQuoteComposer();
  return shown;
}

const posts = (at: Quoting) => at.service.askedOf(CREATE_ESTIMATE).length;

test("the quote is created once however often Create is pressed, and Quotes shows it with the same total", async () => {
  const at = await readyToCreate();
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  at.send.setRate(lineID("HINGE_SC"), "4.504");
  at.send.setQuantity(lineID("HINGE_SC"), "7");
  at.send.setDiscountKind("percentage");
  at.send.setDiscountText("12.5");
  at.send.setShippingText("25");
  const { total } = at.pane.totals;
  at.app.documents.quotes.query = "something else";
  at.send.createOrOpenQuoteDraft();
  at.send.createOrOpenQuoteDraft();
  expect(at.pane).toMatchObject({ createTitle: "Working in Zoho…", createDisabled: true, linesDisabled: true });
  await at.atRest();
  await atRest(at.app);
  const { selected } = at.app.documents.quotes;
  expect([posts(at), at.app.search.mode, at.quote.isPresented]).toEqual([1, "quotes", false]);
  expect(selected).toMatchObject({ customer: "Ann Plain", status: "draft", lines: { length: 2 } });
  expect([`$${selected?.total}`, at.toast]).toEqual([total, "Draft QT-00001 created in Zoho Books."]);
});

test("a changed quote is created again, and one that is undone opens what was created", async () => {
  const at = await readyToCreate();
  expect([await create(at), await create(at), at.pane.createTitle]).toEqual(["QT-00001", "QT-00001", "Open in Quotes"]);
  at.send.setQuantity(B30, "2");
  expect(at.pane).toMatchObject({ createTitle: "Create & open in Quotes", createdLink: false });
  expect(await create(at)).toBe("QT-00002");
  at.send.undoQuote();
  expect(await create(at)).toBe("QT-00001");
  at.send.redoQuote();
  expect([await create(at), posts(at)]).toEqual(["QT-00002", 2]);
});

test("what leaves a created quote as it is doesn't make it a new one", async () => {
  const at = await readyToCreate();
  at.send.setShippingText("25");
  await create(at);
  at.send.finishShipping();
  at.send.setQuantity(B30, "1.0");
  at.send.setRate(B30, "100");
  at.send.selectTax(TAX_IDS.massachusetts);
  at.send.selectLocation(LOCATION_IDS.office);
  at.books.taxes = [];
  await at.sync();
  expect([await create(at), posts(at)]).toEqual(["QT-00001", 1]);
});

test("a step that changed nothing for Books is undone without making a created quote a new one", async () => {
  const at = await readyToCreate();
  at.send.selectTax(TAX_IDS.massachusetts);
  await create(at);
  at.send.undoQuote();
  expect([at.notice, await create(at), posts(at)]).toEqual(["Undid: Edited the quote.", "QT-00001", 1]);
});

test.each<{ what: string; fault: Fault; made: number }>([
  { what: "a connection that drops", fault: { answer: "dropped", landed: true }, made: 1 },
  { what: "an answer without the quote", fault: { answer: zohoSays(201, { code: 0 }), landed: true }, made: 1 },
  { what: "a refusal", fault: { answer: zohoSays(400, { code: 4, message: "No." }) }, made: 0 },
])("$what is told as unconfirmed, and nothing is sent again", async ({ fault, made }) => {
  const at = await readyToCreate();
  at.service.next(CREATE_ESTIMATE, fault);
  expect(await create(at)).toBeNull();
  at.app.shown();
  at.app.tick();
  await at.atRest();
  expect(at.notice).toMatch(/^Could not confirm draft creation\. No automatic retry was made; check .* again\. \S/);
  expect(at.pane).toMatchObject({ createdCurrent: false, createDisabled: false, lines: { length: 2 } });
  expect([posts(at), at.service.zoho.of(Documents).all("quotes").length]).toEqual([1, made]);
});

test("whoever comes back to an unconfirmed quote is still told so, however old Books' choices are", async () => {
  const at = await readyToCreate();
  at.service.next(CREATE_ESTIMATE, { answer: "dropped", landed: true });
  at.send.createOrOpenQuoteDraft();
  at.app.hidden();
  await at.atRest();
  vi.spyOn(clock, "now").mockReturnValue(clock.now() + 3_600_000);
  at.app.shown();
  await at.atRest();
  expect(at.pane.notice?.text).toMatch(/^Could not confirm draft creation/);
});

test.each<{ what: string; goOn: (at: Quoting) => unknown; mode: string; open?: string }>([
  { what: "went to another mode", goOn: at => at.send.switchMode("customers"), mode: "customers" },
  { what: "types the next SKU", goOn: at => at.send.setQuery("w30"), mode: "items" },
  { what: "types a quantity", goOn: at => (at.app.search.typed += 1), mode: "items" },
  { what: "closed the panel and came back", goOn: at => [at.app.hidden(), at.app.shown()], mode: "items" },
  { what: "describes the next quote", goOn: at => at.send.openDescribe(), mode: "items", open: "Describe a quote" },
  { what: "is at Pickups", goOn: at => at.send.showPickups(), mode: "items", open: "Pickups" },
])("whoever $what while the quote is created hears of it and stays there", async ({ goOn, mode, open }) => {
  const at = await readyToCreate();
  const answer = at.service.hold(CREATE_ESTIMATE);
  at.send.createOrOpenQuoteDraft();
  goOn(at);
  answer();
  await at.atRest();
  const { drafting, pickups, search } = at.app;
  const isOpen = { "Describe a quote": drafting.isOpen, Pickups: pickups.schedule.isOpen };
  expect([search.mode, at.toast]).toEqual([mode, "Draft QT-00001 created in Zoho Books."]);
  if (open) expect(isOpen).toMatchObject({ [open]: true });
});

test("what is asked while the quote is created comes after that: to the quote on the screen, then to the next", async () => {
  const at = await readyToCreate();
  const answer = at.service.hold(CREATE_ESTIMATE);
  at.send.createOrOpenQuoteDraft();
  at.press("TK8_WS");
  at.send.createOrOpenQuoteDraft();
  at.send.clearQuote();
  at.press("W3030_WS");
  expect(at.pane.lines).toHaveLength(2);
  answer();
  await at.atRest();
  const sizes = at.service.zoho
    .of(Documents)
    .all("quotes")
    .map(({ line_items: lines }) => objectArray(lines)?.length);
  expect([sizes, at.lines, at.app.search.mode]).toEqual([[3, 2], ["1 W3030_WS 50.00"], "items"]);
});

test("a quote that may not be in Books isn't left for the next one, and the warning stays", async () => {
  const at = await readyToCreate();
  at.service.next(CREATE_ESTIMATE, { answer: "dropped" });
  at.send.createOrOpenQuoteDraft();
  at.press("TK8_WS");
  at.send.clearQuote();
  at.press("W3030_WS");
  await at.atRest();
  expect(at.lines).toEqual(["1 B30_WS 100.00", "1 HINGE_SC 4.50", "1 TK8_WS 20.00"]);
  expect(at.notice).toMatch(/^Could not confirm draft creation.* What you asked for after that was left out\.$/s);
});

test("an answer that comes after a sign-out shows nothing, and the person is told to look it up", async () => {
  const at = await readyToCreate();
  const release = at.service.hold(CREATE_ESTIMATE);
  at.send.createOrOpenQuoteDraft();
  await expect.poll(() => posts(at), { interval: 1 }).toBe(1);
  at.app.connection.disconnect();
  expect(at.toast).toContain("Check there what has become of it");
  release();
  await at.atRest();
  expect([at.notice, at.app.search.mode, at.quote.state.createdEstimate]).toEqual([undefined, "items", null]);
});

test.each<{ first: (at: Quoting) => unknown; blocker: string }>([
  { first: at => at.send.clearCustomer(), blocker: "Choose a Zoho Books customer before creating the quote." },
  { first: at => at.send.setQuantity(B30, "0"), blocker: "B30_WS needs a quantity greater than zero." },
  { first: at => at.send.selectLocation(""), blocker: "Choose the Zoho Books location for this quote." },
  {
    first: at => [at.service.hold(TAXES), at.send.syncQuoteChoices()],
    blocker: "Wait for Zoho Books choices to finish syncing.",
  },
])("nothing is sent while Create says: $blocker", async ({ first, blocker }) => {
  const at = await readyToCreate();
  first(at);
  at.send.createOrOpenQuoteDraft();
  expect([at.pane.blocker, at.notice, at.quote.creation.isCreating]).toEqual([blocker, blocker, false]);
});

test("a refusal is no longer shown once its reason is mended", async () => {
  const at = await readyToCreate();
  at.send.setRate(B30, "");
  at.send.createOrOpenQuoteDraft();
  expect(at.pane.notice?.text).toContain("has no selling rate");
  at.send.setRate(B30, "90");
  expect(at.pane.notice).toBeNull();
});

test("the demo totals a quote and says why it can't create it", () => {
  const { quote, quoteActions } = demoModel();
  expect(quote.hasDraftChanges).toBe(false);
  quoteActions.addSelectedToQuote();
  quote.creation.createOrOpen();
  expect([quote.price(quote.totals.total), quote.notice?.text]).toEqual([
    "$200.81",
    "Demo quotes can be totaled and copied, but not created in Zoho.",
  ]);
});
