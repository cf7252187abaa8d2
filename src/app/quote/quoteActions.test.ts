import { expect, test, vi } from "vitest";
import { annAndBob } from "../../testing/people/customerEditing";
import { atRest, lookUp, officeModelAt } from "../../testing/people/office";
import { Quoting } from "../../testing/people/quoting";
import { MemoryService } from "../../testing/service/memoryService";
import { SHIPPING } from "../../testing/service/quote/shipping";
import { Refusal } from "../../testing/service/routes";
import { ZOHO } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { CREATE_ESTIMATE } from "../../testing/service/zoho/zohoEstimates";

const CUSTOMERS = "GET /api/tessan/zoho?path=contacts";

test.each([
  { what: "who was typed is the quote's as soon as they can be", typed: "ann", goesOn: false, customer: "Ann Smith" },
  { what: "nobody is, where somebody has typed on", typed: "ann", goesOn: true, customer: undefined },
  { what: "nobody is, where nobody was typed", typed: "", goesOn: false, customer: undefined },
])("while the customers are read for the first time, $what", async ({ typed, goesOn, customer }) => {
  const service = new MemoryService(annAndBob());
  const release = service.hold(CUSTOMERS);
  const app = officeModelAt(service);
  app.search.search(typed, "customers");
  await expect.poll(() => service.askedOf(CUSTOMERS)).toHaveLength(1);
  app.quoteActions.addSelectedToQuote();
  expect(app.toast.text).toBe("The customers are still being read.");
  if (goesOn) app.search.typed += 1;
  release();
  await atRest(app);
  expect(app.customers.selected).not.toBeNull();
  expect(app.quote.draft.customer?.name).toBe(customer);
});

test("whoever clears a quote that they don't see is told that it stays", async () => {
  const at = await Quoting.with("B30_WS");
  at.quote.hide();
  at.app.quoteActions.sayQuoteStays();
  expect(at.toast).toMatch(/^The quote is still there\. Ctrl\+0 shows it/);
  at.app.quoteActions.showQuoteComposer();
  at.send.clearQuote();
  at.quote.hide();
  at.app.quoteActions.sayQuoteStays();
  expect(at.toast).toBe("There is no quote to clear.");
});

const CHANGED = "Quote QT-00001 comes to $972.20 in Zoho Books by now.";

test("a text is copied at once, and a colleague's change of its quote is said as soon as Books has answered", async () => {
  const at = await Quoting.createdForAnn("B30_WS");
  const copy = vi.spyOn(at.app.options.platform, "copy");
  at.service.delay = () => 100;
  at.changeInBooks({ total: 972.2 });
  at.send.copyQuoteDraft();
  await expect.poll(() => at.toast).toBe("Quote copied");
  expect(copy).toHaveBeenCalledOnce();
  at.send.copyQuoteDraft();
  await expect.poll(() => at.notice).toContain(CHANGED);
  expect([at.pane.picture.typed.number, at.state.leftWork]).toEqual(["", []]);
});

test.each<{ what: string; goOn: (at: Quoting) => unknown }>([
  { what: "cleared it", goOn: at => at.send.clearQuote() },
  { what: "chosen the next customer", goOn: at => at.choose("Bill") },
  { what: "changed it", goOn: at => at.add("TK8_WS") },
  { what: "closed the composer", goOn: at => at.app.quoteActions.hideQuoteComposer() },
  { what: "closed the panel to paste it elsewhere", goOn: at => at.app.hidden() },
])("whoever has copied a quote and $what hears of such a change all the same", async ({ goOn }) => {
  const at = await Quoting.createdForAnn("B30_WS");
  at.changeInBooks({ total: 972.2 });
  const release = at.service.hold(`${ZOHO}?path=estimates/${at.quote.state.createdEstimate?.id}`);
  at.send.copyQuoteDraft();
  await expect.poll(() => at.toast).toBe("Quote copied");
  await goOn(at);
  const { draft } = at.quote;
  release();
  await at.atRest();
  at.app.shown();
  await expect.poll(() => [at.notice, ...at.waiting].join()).toContain(CHANGED);
  expect(at.quote.draft).toBe(draft);
});

test("each further change in Books takes the place of what was said of the one before, also one back", async () => {
  const at = await Quoting.createdForAnn("B30_WS");
  const heard = async (total: number) => {
    at.changeInBooks({ total });
    await lookUp(at.app, "quotes");
    at.app.quoteActions.showQuoteComposer();
    return [at.notice, at.pane.picture.typed.number];
  };
  const total = Number(at.quote.totals.total?.toString());
  expect(await heard(80)).toEqual([expect.stringContaining("comes to $80.00"), ""]);
  expect(await heard(90)).toEqual([expect.stringContaining("comes to $90.00"), ""]);
  expect(await heard(total)).toEqual(["Draft QT-00001 created in Zoho Books.", "QT-00001"]);
  expect(at.toasts.join()).not.toContain("Zoho Books by now"); // No toast, because the user saw each change in Quotes.
});

test.each<{ what: string; route: string; ask: (at: Quoting) => unknown; says: string }>([
  {
    what: "a customer",
    route: `${ZOHO}?path=contacts/12`,
    ask: at => at.pick("Bill"),
    says: "Bill Ohio wasn't chosen, so this quote is for Ann Plain. Nobody answers there.",
  },
  { what: "the way to them", route: SHIPPING, ask: at => at.send.calculateShipping(), says: "Nobody answers there." },
  {
    what: "Create",
    route: CREATE_ESTIMATE,
    ask: at => at.send.createOrOpenQuoteDraft(),
    says: "Quote for Ann Plain: Zoho Books didn't take the quote, so it wasn't created. Nobody answers there.",
  },
])("whoever hears elsewhere that $what was refused doesn't hear it again once it has gone well", async each => {
  const at = await Quoting.forAnn("B30_WS");
  at.send.setShippingDestination("12 Elm Court, Columbus, OH 43215");
  const askElsewhere = async () => {
    at.app.quoteActions.showQuoteComposer();
    await each.ask(at);
    at.send.switchMode("invoices");
    await at.atRest();
    return at.waiting;
  };
  const recover = at.service.always(each.route, { answer: new Refusal(409, { error: "Nobody answers there." }) });
  expect(await askElsewhere()).toEqual([each.says]);
  recover();
  expect(await askElsewhere()).toEqual([]);
});

test("whoever asks for what the quote doesn't allow is told why", async () => {
  const at = await Quoting.with("B30_WS");
  at.send.editSelected();
  expect(at.toast).toBe("Close the quote with Ctrl+0, then edit the record.");
  at.service.zoho.of(Documents).add("invoices", zohoDocument("invoices", "601"));
  await lookUp(at.app, "invoices");
  at.send.addSelectedToQuote();
  expect(at.toast).toBe("Only items, customers and quotes can go on the quote.");
});

test("a link that is asked for while Zoho creates its quote is copied once, or said to be there after another copy", async () => {
  const at = await Quoting.forAnn("B30_WS");
  const created = async (meanwhile: () => void) => {
    const answer = at.service.hold(CREATE_ESTIMATE);
    at.send.createOrOpenQuoteDraft();
    at.app.quoteActions.showQuoteComposer();
    at.send.copyCreatedQuoteLink();
    meanwhile();
    const before = at.toasts.length;
    answer();
    const said = () => at.toasts.slice(before).filter(toast => toast.startsWith("Quote link"));
    await expect.poll(said).toHaveLength(1);
    return said();
  };
  expect(await created(() => at.send.copyCreatedQuoteLink())).toEqual(["Quote link copied"]);
  await at.add("TK8_WS");
  const copyAnother = () => {
    at.app.search.search("", "quotes");
    at.send.copyCreatedQuoteLink();
  };
  await lookUp(at.app, "quotes");
  expect(await created(copyAnother)).toEqual(["Quote link can be copied now"]);
});
