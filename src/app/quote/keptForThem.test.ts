import { expect, test } from "vitest";
import { nextTurn } from "../../testing/computer/timers";
import { atRest, lookUp } from "../../testing/people/office";
import { Quoting, type ShopSKU, smallShop } from "../../testing/people/quoting";
import { MemoryService } from "../../testing/service/memoryService";
import { ASSISTANT } from "../../testing/service/quote/assistant";
import { Refusal } from "../../testing/service/routes";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { Documents } from "../../testing/service/zoho/zohoDocuments";
import { CREATE_ESTIMATE } from "../../testing/service/zoho/zohoEstimates";

const made = (at: Quoting) => at.service.askedOf(CREATE_ESTIMATE).length;
const waiting = (at: Quoting) => at.waiting.join(" ");

/** Composer with an empty clipboard. */
async function composing(...skus: readonly ShopSKU[]): Promise<Quoting> {
  const at = await Quoting.with(...skus);
  Object.assign(at.app.options.platform, { readText: async () => "", copy: async () => {} });
  return at;
}

async function clear(at: Quoting): Promise<void> {
  at.send.clearQuote();
  await at.atRest();
}

async function typeNew(at: Quoting, firstName = "Nora"): Promise<void> {
  at.send.startNewCustomerQuote();
  at.send.updateNewCustomer({ firstName, lastName: "New", email: `${firstName}@mail.example`, dealName: "Kitchen" });
  await at.atRest();
}

async function serveNew(at: Quoting, firstName = "Nora"): Promise<void> {
  await typeNew(at, firstName);
  await at.add("B30_WS");
  await at.create();
}

async function annsQuote(): Promise<Quoting> {
  const at = await composing("B30_WS");
  await at.choose("Ann");
  await at.create();
  return at;
}

async function assemble(at: Quoting): Promise<void> {
  at.send.convertQuoteAssembly("assembled");
  await at.atRest();
  await atRest(at.app);
}

async function typeList(at: Quoting): Promise<void> {
  at.send.requestPasteList();
  await at.atRest();
  at.send.typePasted("2 W3030_WS");
  at.send.hideQuoteComposer();
}

test.each([
  { what: "was created", out: (at: Quoting) => at.create() },
  { what: "was copied", out: async (at: Quoting) => at.send.copyQuoteDraft() },
])("Ann's quote $what, she wants it assembled, and Bill calls: he doesn't get it unasked", async ({ out }) => {
  const at = await composing("B30_WS");
  await at.choose("Ann");
  await out(at);
  await at.atRest();
  const before = made(at);
  await assemble(at);
  await at.choose("Bill");
  expect(at.notice).toContain("for Ann Plain");
  await at.pressCreate();
  expect(made(at)).toBe(before);
});

test("the same once Create has asked about Ann's money", async () => {
  const at = await annsQuote();
  at.payDeposit();
  await at.add("W3030_WS");
  await at.pressCreate();
  await new Promise(resolve => setTimeout(resolve, 1_600)); // Enough time to read the question.
  await at.choose("Bill");
  await at.takeOff();
  expect(at.lines).toEqual([]);
});

test("the price that Ann got on the phone isn't Bill's", async () => {
  const at = await annsQuote();
  at.send.setRate("1", "80");
  await at.choose("Bill");
  await at.add("B30_WS");
  await at.takeOff();
  expect(at.lines).toEqual(["1 B30_WS 100.00"]);
});

test.each([
  {
    what: "invoiced",
    async sell(at: Quoting) {
      at.service.zoho.of(Documents).change("quotes", String(at.inBooks[0]?.estimate_id), { status: "invoiced" });
      await lookUp(at.app, "quotes");
      at.app.quoteActions.showQuoteComposer();
    },
  },
  { what: "paid on Square Register", sell: (at: Quoting) => at.collectCash() },
])("a quote that was $what is told of before its changed one is created", async ({ sell }) => {
  const at = await annsQuote();
  await sell(at);
  await assemble(at);
  await at.pressCreate();
  expect(made(at)).toBe(1);
});

test.each([
  {
    what: "cleared by a slip and undone",
    async meanwhile(at: Quoting) {
      await clear(at);
      at.send.undoQuote();
    },
  },
  { what: "put aside while the demo was shown", meanwhile: (at: Quoting) => at.lookAtDemo() },
  {
    what: "cleared for a new customer, and opened from its notice",
    async meanwhile(at: Quoting) {
      await clear(at);
      await serveNew(at);
      at.send.openLeft(at.state.leftWork[0]?.key);
    },
  },
])("what Ann has paid is told though her changed quote was $what", async ({ meanwhile }) => {
  const at = await annsQuote();
  at.payDeposit();
  await assemble(at);
  await meanwhile(at);
  await at.atRest();
  await atRest(at.app);
  expect([at.pane.customer?.name, at.lines]).toEqual(["Ann Plain", ["1 B30_WSx 145.00"]]);
  const before = made(at);
  await at.pressCreate();
  expect(made(at)).toBe(before);
});

test("what Ann has paid is told though Bill is chosen right after Create", async () => {
  const at = await annsQuote();
  at.payDeposit();
  at.send.convertQuoteAssembly("assembled");
  at.send.createOrOpenQuoteDraft();
  await at.choose("Bill");
  await atRest(at.app);
  expect(made(at)).toBe(1);
});

test("what Ann pays while the change is talked about is told", async () => {
  const at = await annsQuote();
  await assemble(at);
  at.payDeposit();
  await at.pressCreate();
  expect(made(at)).toBe(1);
});

test("a kept quote that was worked on, and may be in Books, stays when the next one is kept", async () => {
  const at = await composing("W3030_WS");
  await at.choose("Ann");
  await clear(at);
  await serveNew(at);
  at.send.openLeft(at.state.leftWork[0]?.key);
  await at.add("TK8_WS");
  at.service.next(CREATE_ESTIMATE, { answer: new Refusal(502) });
  at.send.createOrOpenQuoteDraft();
  await at.choose("Bill");
  await atRest(at.app);
  expect(waiting(at)).toContain("The quote for Ann Plain with 2 lines may be in Zoho Books.");
  await clear(at);
  await serveNew(at, "Olga");
  expect(waiting(at)).toContain("Ann Plain");
});

test("a new customer's form is found though it had no lines yet", async () => {
  const at = await composing();
  await typeNew(at);
  await clear(at);
  await serveNew(at, "Olga");
  expect(waiting(at)).toContain("Nora");
});

test.each([
  {
    what: "a new customer's list",
    async begin(at: Quoting) {
      await typeNew(at);
      await typeList(at);
    },
  },
  {
    what: "a list that was typed before Ann was chosen",
    async begin(at: Quoting) {
      await typeList(at);
      await at.choose("Ann");
      at.send.hideQuoteComposer();
    },
  },
  {
    what: "Ann's list whose picture is still being read",
    async begin(at: Quoting) {
      await at.choose("Ann");
      await typeList(at);
      at.service.hold(ASSISTANT);
      at.app.list.pictures.readPicture({ mediaType: "image/jpeg", data: "/9j/" });
    },
  },
])("$what isn't Bill's without a word", async ({ begin }) => {
  const at = await composing();
  await begin(at);
  await at.choose("Bill");
  expect(waiting(at) + at.pane.listError).toMatch(/list (for .* waits|is for)/);
});

test("the list of one Ann Smith isn't taken for the other's", async () => {
  const shop = smallShop();
  shop.of(Contacts).all = ["21", "22"].map(id => zohoContact(id, "Ann Smith", { email: `${id}@mail.example` }));
  const at = await new Quoting(new MemoryService(shop)).ready();
  Object.assign(at.app.options.platform, { readText: async () => "" });
  const choose = async (id: string) => {
    at.app.search.search("Ann", "customers");
    while (!at.app.customers.hasDirectory) await nextTurn();
    at.send.selectCustomer(id);
    at.send.addSelectedToQuote();
    await at.atRest();
  };
  await choose("21");
  await typeList(at);
  await choose("22");
  expect(waiting(at)).toContain("21@mail.example");
});

test("a walk-in's name and phone aren't on the next new customer's picture", async () => {
  const at = await composing("B30_WS");
  at.send.setSheet("prospectName", "Lena Berg");
  at.send.setSheet("phone", "614 555 0199");
  await typeNew(at);
  await at.create();
  expect(at.quote.picture.pictureSheet).toMatchObject({ prospectName: "Nora New", phone: "" });
});

test.each(["in Books", "on its way there"])(
  "a walk-in's name isn't the next customer's once the quote is %s",
  async where => {
    const at = await composing("B30_WS");
    at.send.setSheet("prospectName", "Lena Berg");
    await typeNew(at);
    if (where === "in Books") await at.create();
    else at.send.createOrOpenQuoteDraft();
    await at.choose("Bill");
    expect(at.pane.picture.offered).toBeNull();
    at.send.clearCustomer();
    expect(at.pane.picture.typed.prospectName).toBe("");
  },
);

test("a walk-in's cleared quote has the name that was typed for its picture", async () => {
  const at = await composing("W3030_WS");
  at.send.setSheet("prospectName", "Lena Berg");
  await clear(at);
  await serveNew(at);
  expect(waiting(at)).toContain("Lena Berg");
});

test("whoever has a quote in Books assembled reads that this makes a new one", async () => {
  const at = await annsQuote();
  await assemble(at);
  expect(at.notice).toContain("makes a new quote");
});
