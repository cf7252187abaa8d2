import { expect, test } from "vitest";
import { MAKER } from "../../../core/maker";
import { lineID, Quoting, smallShop } from "../../../testing/people/quoting";
import { signedInFiles } from "../../../testing/people/signedIn";
import { handOff } from "../../../testing/records/handOff";
import { MemoryService } from "../../../testing/service/memoryService";
import { connectionWith } from "../../../testing/service/plandrel";
import { finishInTessan } from "../../../testing/service/quote/plandrelPage";
import { PRICE_LIST_RATES } from "../../../testing/service/quote/priceLists";
import { ZOHO, zohoItem } from "../../../testing/service/zoho/zoho";
import { PRICE_LIST_IDS } from "../../../testing/service/zoho/zohoBooks";
import { Contacts, zohoContact } from "../../../testing/service/zoho/zohoCustomers";

const KITCHEN = { B30_WS: 2, W3030_WS: 1 };
const FOR_BILL = finishInTessan(KITCHEN, { customerId: "12" });
const NEW_QUOTE = "a new quote, priced from Tessan's catalog, for you to add tax, assembly and delivery.";
const BUSY = "Wait for the current Zoho request to finish, then use Finish in Tessan again.";
const ELSEWHERE = "The design's customer is in another Books organization. Choose the customer here.";
const UNKNOWN = "The design's customer isn't in Tessan's customers. Sync customers, or choose the customer here.";

/** Restarts the app, so that the customer list is on the disk but not loaded yet. */
async function afterRestart(): Promise<Quoting> {
  const files = signedInFiles(connectionWith());
  const before = await new Quoting(new MemoryService(smallShop()), files).ready();
  await before.choose("Ann");
  await expect.poll(() => before.app.customers.isSyncing).toBe(false);
  return new Quoting(new MemoryService(smallShop()), files).ready();
}

async function customerSettled(at: Quoting): Promise<void> {
  await at.atRest();
  await expect.poll(() => at.app.customers.isLoading).toBe(false);
  await at.atRest();
}

test.each<[string, (at: Quoting) => unknown, string, string]>([
  ["an untouched quote", () => {}, finishInTessan({ B30_WS: 4 }), `Its 1 item becomes ${NEW_QUOTE}`],
  [
    "a quote without lines",
    at => at.send.setShippingText("25"),
    finishInTessan(KITCHEN),
    `Its 2 items become ${NEW_QUOTE} This replaces the quote you're working on.`,
  ],
  [
    "a quote with a line",
    at => at.add("TK8_WS"),
    FOR_BILL,
    `Its 2 items become ${NEW_QUOTE} The design's Books customer is chosen when Tessan has them. This replaces the quote you're working on (1 line).`,
  ],
])("the question over %s says what will happen, and changes nothing", async (_, prepare, link, message) => {
  const at = await Quoting.with();
  await prepare(at);
  const { state } = at.quote;
  expect(at.app.designHandoff.designHandoffPrompt(link)).toMatchObject({ kind: "confirm", message });
  expect(at.quote.state).toBe(state);
});

const SHEETS: readonly { name: string; open: (at: Quoting) => unknown }[] = [
  { name: "Toe kick & molding", open: at => at.send.openTrim("click") },
  { name: "Replace lines", open: at => at.send.openReplace(lineID("TK8_WS")) },
  { name: "Import a quote", open: at => at.app.pasting.show("import", "Quote") },
  { name: "Paste a list", open: at => at.app.pasting.show("list", "2 B30_WS") },
  { name: "Paste a list", open: at => at.app.list.match("2 B30_WS", "list:1") },
  { name: "Describe a quote", open: at => at.app.drafting.open() },
  {
    name: "Import a quote",
    open({ app: { assistantQuotes } }) {
      assistantQuotes.receive(handOff());
      assistantQuotes.open(1, "import");
    },
  },
];

test.each(SHEETS)(
  "$name closes with the quote that a design replaces, and the question says so",
  async ({ name, open }) => {
    const at = await Quoting.with("TK8_WS");
    open(at);
    expect(at.app.covers.toFinish).toBe(name);
    at.app.search.switchMode("customers"); // The sheet stays open under the hidden composer.
    expect(at.app.designHandoff.designHandoffPrompt(finishInTessan(KITCHEN))).toMatchObject({
      message: expect.stringContaining(`This replaces the quote you're working on (1 line) and closes ${name}.`),
    });
    at.finishDesign(finishInTessan(KITCHEN));
    expect([at.app.covers.toFinish, at.lines.length]).toEqual([null, 2]);
  },
);

test("a design takes the place of the whole quote, in one step that Undo takes back", async () => {
  const at = await Quoting.with("TK8_WS");
  await at.choose("Carmen");
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  at.send.setShippingText("25");
  const before = at.quote.state;
  at.app.search.switchMode("invoices");
  at.finishDesign(finishInTessan({ ...KITCHEN, GONE: 1 }));
  await at.atRest();
  expect(at.lines).toEqual(["2 B30_WS 100.00", "1 W3030_WS 50.00", "1 GONE"]);
  expect(at.pane).toMatchObject({ customer: null, priceListID: "", shippingText: "", taxMode: "tax" });
  expect([at.app.search.mode, at.quote.state.sheet.project]).toEqual(["items", "Smith kitchen"]);
  expect(at.notice).toBe("Opened Smith kitchen from the Plandrel: 3 items.");

  at.send.undoQuote();
  expect([at.notice, at.quote.state, at.pane.design]).toEqual(["Undid: Opened Smith kitchen.", before, null]);
  at.send.redoQuote();
  expect(at.pane.design?.notes).toEqual([
    "1 SKU isn't in the catalog as one active item: GONE. Pick an item or enter a rate for it.",
  ]);
  at.send.setRate(at.pane.lines[2]?.id, "30");
  expect(at.pane.design?.notes).toEqual([]);
  at.send.clearQuote();
  expect(at.pane).toMatchObject({ design: null, lines: [], clearDisabled: true });
});

test("a SKU is found however it is written, but never guessed", async () => {
  const zoho = smallShop();
  zoho.items = [...zoho.items, zohoItem("7", "TK8-WS", 1), zohoItem("8", "", 1, { name: "Labor" })];
  const at = await new Quoting(new MemoryService(zoho)).ready();
  at.finishDesign(finishInTessan({ "b30 ws": 2, TK8_WS: 3, "--": 1, B30_WSx: 1, B30_WS: 1 }));
  expect(at.lines).toEqual(["3 B30_WS 100.00", "3 TK8_WS", "1 --", "1 B30_WSx 145.00"]);
  expect(at.pane.lines.map(line => line.linked)).toEqual([true, true, false, true]);
  expect(at.pane.design?.notes).toEqual([
    "2 SKUs aren't in the catalog as one active item: TK8_WS, --. Pick an item or enter a rate for them.",
  ]);
});

test("no design replaces a quote that waits for Zoho", async () => {
  const at = await Quoting.with("TK8_WS");
  at.service.hold(PRICE_LIST_RATES);
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  const refusal = { kind: "refused", title: "Couldn't open “Smith kitchen”", message: BUSY };
  expect(at.app.designHandoff.designHandoffPrompt(FOR_BILL)).toEqual(refusal);
  at.finishDesign(FOR_BILL);
  expect([at.lines, at.toast]).toEqual([["1 TK8_WS 20.00"], BUSY]);
});

test.each([
  { cloud: true, opens: [`${MAKER.service}/designs/k7Qe2`] },
  { cloud: false, opens: [] },
])("a design has a page if it is in the cloud: $cloud", async ({ cloud, opens }) => {
  const at = await Quoting.with();
  const opened: string[] = [];
  at.app.options.platform.openURL = async address => void opened.push(address);
  at.finishDesign(finishInTessan(KITCHEN, { design: { id: "k7Qe2", name: "Bath", cloud } }));
  at.send.openDesign();
  await at.atRest();
  expect([at.pane.design?.canOpen, opened]).toEqual([cloud, opens]);
});

test("the saved customers are read for the design's own, and the Plandrel's quote is warned of until this one is made", async () => {
  const at = await afterRestart();
  at.finishDesign(finishInTessan(KITCHEN, { customerId: "12", booksQuote: { id: "4100", number: "QT-0042" } }));
  await customerSettled(at);
  expect(at.pane).toMatchObject({
    customer: { name: "Bill Ohio" },
    design: { notes: [] },
    createTitle: "Create & open in Quotes",
  });
  expect(at.pane.plandrelNote).toContain("QT-0042");
  await at.pressCreate();
  at.app.quoteActions.showQuoteComposer();
  expect(at.pane).toMatchObject({ createdCurrent: true, plandrelNote: null });
});

test.each([
  { what: "of another organization", others: { booksOrganizationId: "99" }, note: ELSEWHERE },
  { what: "in the demo", others: {}, isDemo: true, note: ELSEWHERE },
  { what: "who isn't known", others: { customerId: "99" }, note: UNKNOWN },
])("a customer $what is left to the person", async ({ others, isDemo, note }) => {
  const at = await afterRestart();
  if (isDemo) at.app.connection.useDemo();
  at.finishDesign(finishInTessan({ B30_WS: 2 }, { customerId: "12", ...others }));
  await expect.poll(() => at.pane.design?.notes).toEqual([note]);
  expect(at.pane).toMatchObject({ customer: null, notice: { text: note } });
  expect(at.quote.edits.undoTitle).toBe("Opened Smith kitchen");
});

test.each<[string, (at: Quoting) => void, string | undefined]>([
  ["a quantity is changed", at => at.send.setQuantity("1", "5"), "Bill Ohio"],
  ["a price list is chosen", at => at.send.selectPriceList(PRICE_LIST_IDS.trade), "Bill Ohio"],
  ["it is undone", at => at.send.undoQuote(), undefined],
  ["it is cleared", at => at.send.clearQuote(), undefined],
  ["it comes again for nobody", at => at.finishDesign(finishInTessan(KITCHEN)), undefined],
  [
    "another customer is chosen",
    ({ app }) => {
      app.search.search("Ann", "customers");
      app.quoteActions.addSelectedToQuote();
    },
    "Ann Plain",
  ],
  ["a new customer is started", at => at.send.startNewCustomerQuote(), undefined],
])("when %s before the design's customer is found, the quote is for the right one", async (_, meanwhile, name) => {
  const at = await afterRestart();
  await at.app.customers.find("11");
  at.finishDesign(FOR_BILL);
  meanwhile(at);
  await customerSettled(at);
  expect(at.quote.draft.customer?.name).toBe(name);
});

/** Adds Fay New in Books, as the Plandrel does for a new customer. The app doesn't know her yet. */
async function withNewCustomer(): Promise<Quoting> {
  const at = await afterRestart();
  at.service.zoho.of(Contacts).add(zohoContact("16", "Fay New"));
  return at;
}
const FOR_FAY = finishInTessan(KITCHEN, { customerId: "16" });

const CONTACTS = `${ZOHO}?path=contacts`;
const FAY = `${ZOHO}?path=contacts/16`;

test("a customer who is new in Books is found for their design, and their list isn't read for that", async () => {
  const at = await withNewCustomer();
  const { length } = at.service.askedOf(CONTACTS);
  at.finishDesign(FOR_FAY);
  await expect.poll(() => at.pane.customer?.name).toBe("Fay New");
  expect([at.pane.design?.notes, at.service.askedOf(CONTACTS).length]).toEqual([[], length]);
});

test.each<[string, (at: Quoting) => unknown, string]>([
  ["the customers are synced", at => at.app.customers.sync(), "Fay New"],
  ["somebody else is chosen", at => at.choose("Ann"), "Ann Plain"],
])("a customer whom Zoho couldn't name is left to the person, until %s", async (_, act, name) => {
  const at = await withNewCustomer();
  const recover = at.service.always(FAY, { answer: "offline" });
  at.finishDesign(FOR_FAY);
  await expect.poll(() => at.pane.design?.notes).toEqual([UNKNOWN]);
  recover();
  await act(at);
  await expect.poll(() => at.pane.customer?.name).toBe(name);
  at.app.customers.sync();
  await customerSettled(at);
  expect([at.pane.customer?.name, at.pane.design?.notes]).toEqual([name, []]);
});
