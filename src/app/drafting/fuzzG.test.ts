import { expect, test } from "vitest";
import { Quoting, smallShop } from "../../testing/quoting";
import { lookUp } from "../../testing/office";
import { ServiceAI } from "../../testing/service/assistant";
import { MemoryService } from "../../testing/service/memoryService";
import { PRICE_LIST_RATES } from "../../testing/service/priceLists";
import { Refusal } from "../../testing/service/routes";
import { zohoItem } from "../../testing/service/zoho";
import { Books, booksItemID, PRICE_LIST_IDS } from "../../testing/service/zohoBooks";
import { Documents, zohoDocument, zohoLine } from "../../testing/service/zohoDocuments";
import { changedLineID } from "../../core/drafting/review";
import type { DraftProposal } from "../../core/drafting/draft";
import { Decimal, dec } from "../../core/values/decimal";
import { deepEqual } from "../../core/values/equal";
import type { QuoteUndoState } from "../../core/quote/quoteUndoState";

const SEEDS = Number(process.env.SEEDS ?? 150);
const FROM = Number(process.env.FROM ?? 1);

function rng(seed: number) {
  let a = seed * 2654435761;
  const next = () => {
    a |= 0; a = (a + 0x6d2b79f5) | 0;
    let t = Math.imul(a ^ (a >>> 15), 1 | a);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
  return {
    next, int: (n: number) => Math.floor(next() * n),
    chance: (p: number) => next() < p,
    pick: <T>(of: readonly T[]): T => of[Math.floor(next() * of.length)] as T,
    some: <T>(of: readonly T[], p: number) => of.filter(() => next() < p),
  };
}
type Rng = ReturnType<typeof rng>;

const EXTRA = [["B36_WS", 120], ["B36_WSx", 170], ["W3030_WSx", 75], ["P24_WS", 300], ["SB30_WS", 130], ["SB30_WSx", 180], ["CM8_WS", 33]] as const;
const SKUS = ["B30_WS", "B30_WSx", "W3030_WS", "TK8_WS", "HINGE_SC", "UNPRICED", ...EXTRA.map(([sku]) => sku)];

function shop() {
  const zoho = smallShop();
  EXTRA.forEach(([sku, rate], at) => (zoho.items as unknown as object[]).push(zohoItem(`${at + 21}`, sku, 5, { rate })));
  return zoho;
}
const idOf = (sku: string) => { const at = SKUS.indexOf(sku); return String(at < 6 ? at + 1 : at + 15); };
const spoken = (sku: string) => sku.replace(/_.*$/, "").toLowerCase();

async function makeQuote(r: Rng): Promise<Quoting> {
  const zoho = shop();
  const at = new Quoting(new MemoryService(zoho));
  await at.ready();
  const way = r.pick(["empty", "items", "items", "text", "books"]);
  if (way === "items") {
    for (const sku of r.some(SKUS, 0.35)) {
      at.app.search.search("", "items");
      at.send.selectItem(idOf(sku)); at.send.addSelectedToQuote(); await at.atRest();
      at.send.setQuantity(idOf(sku), String(1 + r.int(12)));
      if (r.chance(0.2)) at.send.setRate(idOf(sku), String(10 + r.int(100)));
    }
  } else if (way === "text") {
    const skus = [...r.some(SKUS, 0.3), ...r.some(SKUS, 0.1), "GONE", ""].filter(() => r.chance(0.9));
    const items = skus.map(sku => { const q = 1 + r.int(4); return `${q} × ${sku ? `${sku} — ` : ""}Thing @ $7.00 = $${7 * q}.00`; });
    const total = skus.length;
    if (total) try { at.quote.importing.importQuoteText(["Quote", "", ...items, "", "Subtotal: $100.00", "Total: $100.00"].join("\n")); } catch (e) { console.log("import", String(e)); }
  } else if (way === "books") {
    const items = [...r.some(zoho.items as never as Record<string, unknown>[], 0.3), ...r.some(zoho.items as never as Record<string, unknown>[], 0.15)];
    if (items.length) {
      const lines = items.map((item, i) => ({ ...zohoLine(String(i + 1), item as never, 2), rate: 9, item_total: 18, item_id: item.sku === "HINGE_SC" ? "" : booksItemID(String(item.item_id)) }));
      if (r.chance(0.4)) lines.push({ name: "Old thing", sku: "OLD1", quantity: 2, rate: 9, item_total: 18, item_id: r.chance(0.5) ? "" : booksItemID("1") } as never);
      zoho.of(Documents).set("quotes", [zohoDocument("quotes", "501", { customer_id: "11", customer_name: "Ann Plain", currency_code: "USD", total: 18 * lines.length, line_items: lines })]);
      await lookUp(at.app, "quotes");
      at.app.search.search("501", "quotes"); at.send.addSelectedToQuote();
      await at.atRest();
      if (at.quote.draft.lines.length === 0) console.log("books load failed", at.notice);
    }
  }
  if (r.chance(0.3)) await at.choose(r.pick(["Ann", "Bill", "Carmen"]));
  else if (r.chance(0.15)) at.quote.newCustomer.begin();
  if (r.chance(0.3)) { at.send.setDiscountKind(r.pick(["percentage", "amount"])); at.send.setDiscountText(String(r.int(50))); }
  if (r.chance(0.3)) at.send.setShippingText("25");
  if (r.chance(0.2)) at.quote.picture.updateSheet({ project: "Old house", phone: "617 555 0000", assemblyFeeText: "30" });
  if (r.chance(0.2)) at.quote.picture.usePictureTax();
  if (r.chance(0.45)) at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  at.app.quoteActions.showQuoteComposer();
  return at;
}

function turn(r: Rng, at: Quoting, pending: DraftProposal | null) {
  const say: string[] = []; const lines: object[] = []; const answer: Record<string, unknown> = { lines };
  const used = new Set<string>();
  const onQuote = [...new Set(at.quote.draft.lines.map(l => l.sku || l.name))];
  for (let i = 0; i < 1 + r.int(5); i++) {
    const sku = r.pick(r.chance(0.5) && onQuote.length ? onQuote : SKUS);
    if (used.has(spoken(sku))) continue;
    used.add(spoken(sku));
    const n = 1 + r.int(12);
    const priced = r.chance(0.2) ? 100 + r.int(300) : null;
    const source = r.chance(0.2) ? "assumed" : "said";
    const base = { sku, price: priced, reason: "why", area: r.pick(["Wall", "Base", ""]), source, usualPrice: false };
    const what = r.int(4);
    const at200 = priced ? ` at $${priced} each` : "";
    if (what === 0) { say.push(`remove the ${spoken(sku)}`); lines.push({ ...base, price: null, action: "set", quantity: 0 }); }
    else if (what === 1) { say.push(`make the ${spoken(sku)} ${n}${at200}`); lines.push({ ...base, action: "set", quantity: n }); }
    else { say.push(`add ${n} ${spoken(sku)}${at200}`); lines.push({ ...base, action: "add", quantity: n }); }
  }
  if (r.chance(0.12)) { say.unshift("start over"); answer.startOver = true; }
  if (r.chance(0.2)) { const mode = r.pick(["assembled", "unassembled"]); say.push(`make everything ${mode}`); answer.assembly = mode; }
  const pricing: Record<string, unknown> = {};
  if (r.chance(0.25)) { pricing.discountPercent = 5 + r.int(40); say.push(`${pricing.discountPercent}% off`); }
  else if (r.chance(0.1)) { pricing.removeDiscount = true; say.push("no discount"); }
  if (r.chance(0.25)) { pricing.delivery = 50 + r.int(100); say.push(`delivery ${pricing.delivery}`); }
  if (r.chance(0.15)) { pricing.assembly = 50 + r.int(100); say.push(`assembly fee ${pricing.assembly}`); }
  if (r.chance(0.1)) { pricing.tax = "none"; say.push("no tax"); } else if (r.chance(0.1)) { pricing.taxPercent = r.pick([6.25, 7.5, 5]); say.push(`tax ${pricing.taxPercent}%`); }
  answer.pricing = pricing;
  if (r.chance(0.25)) { answer.customer = { name: "Pat Lee", phone: r.chance(0.5) ? "617 555 0134" : null }; say.push("the customer is pat lee, phone 617 555 0134"); }
  if (r.chance(0.3)) answer.suggestions = [{ sku: r.pick(SKUS), quantity: 1 + r.int(3), reason: "goes well" }];
  return { said: say.join(", "), answer };
}

/** Independently: what the reviewed draft says. */
function expected(at: Quoting, draft: DraftProposal): string[] {
  const { quote } = at;
  const books = at.service.zoho.of(Books);
  const ticked = draft.changes.filter(c => c.included);
  const ids = new Map(ticked.map(c => [changedLineID(c), c]));
  const named = new Set(draft.changes.map(changedLineID));
  const row = (id: string, sku: string, q: Decimal, rate: Decimal | null) => `${q} ${sku} ${rate}${process.env.IDS ? id : ""}`;
  const listRate = (booksID: string | null, q: Decimal, before: Decimal | null) => {
    const item = booksID ? books.item(booksID) : undefined;
    return (item && books.priceList(PRICE_LIST_IDS.trade)?.rate(item, q)) ?? before;
  };
  const rows: string[] = [];
  for (const line of quote.draft.lines) {
    if (draft.startOver && !named.has(line.sourceItemID)) continue;
    const c = ids.get(line.sourceItemID);
    if (!c) { rows.push(row(line.sourceItemID, line.sku || line.name, line.quantity, line.rate)); continue; }
    if (c.after.isZero()) continue;
    rows.push(row(line.sourceItemID, line.sku || line.name, c.after, c.listed ? listRate(line.booksItemID, c.after, line.rate) : c.rate));
  }
  for (const c of ticked) {
    if (c.lineID || c.after.isZero() || !c.item) continue;
    rows.push(row(c.item.id, c.item.sku, c.after, c.listed ? listRate(booksItemID(c.item.id), c.after, c.item.rate) : c.rate));
  }
  return rows;
}
const actual = (at: Quoting) => at.quote.draft.lines.map(l => `${l.quantity} ${l.sku || l.name} ${l.rate}${process.env.IDS ? l.sourceItemID : ""}`);

function charges(at: Quoting) {
  const { draft, sheet } = at.quote.state;
  return { d: draft.discount && `${draft.discount.kind} ${draft.discount.value}`, ship: draft.shippingCharge.toString(), fee: sheet.assemblyFeeText, name: sheet.prospectName, phone: sheet.phone, tax: sheet.customTax?.percentageText ?? draft.tax?.percentage?.toString() ?? null };
}
function expectedCharges(at: Quoting, { pricing, details }: DraftProposal) {
  const now = charges(at);
  const num = (d?: Decimal) => d?.toString();
  if (pricing.noDiscount) now.d = null;
  if (pricing.discountPercent) now.d = `percentage ${pricing.discountPercent}`;
  if (pricing.discountAmount) now.d = `amount ${pricing.discountAmount}`;
  if (pricing.deliveryFee) now.ship = num(pricing.deliveryFee) as string;
  if (pricing.assemblyFee) now.fee = num(pricing.assemblyFee) as string;
  if (pricing.tax === "none") now.tax = null;
  if (pricing.taxRate) now.tax = num(pricing.taxRate) as string;
  if (details.customerName) now.name = "Pat Lee";
  if (details.phone) now.phone = "(617) 555-0134";
  return now;
}

test("fuzz", async () => {
  const settled = (at: Quoting) => expect.poll(() => at.app.drafting.isBusy, { interval: 1 }).toBe(false);
  const problems = new Map<string, string>();
  const bad: string[] = [];
  let applied = 0;
  for (let seed = FROM; seed < FROM + SEEDS; seed++) {
    const r = rng(seed);
    const at = await makeQuote(r);
    const s = at.app.drafting;
    at.send.openDescribe();
    const log: string[] = [`seed ${seed}`, `quote ${actual(at)} | list ${at.quote.draft.priceList?.name}`];
    const fail = (why: string, more: unknown = "") => bad.push([why, ...log, JSON.stringify(more, null, 0)].join("\n   "));
    for (let turns = 1 + r.int(3); turns > 0; turns--) {
      const { said, answer } = turn(r, at, s.proposal);
      log.push(`"${said}" ${JSON.stringify(answer)}`);
      at.service.zoho.of(ServiceAI).toSay.push({ text: JSON.stringify(answer) });
      at.send.draftQuote(said);
      await settled(at);
      at.service.zoho.of(ServiceAI).toSay.length = 0;
      for (const p of s.proposal?.problems ?? []) problems.set(p.replace(/[A-Z]+\d*_\w+|\d+/g, "#"), `${p} <- ${said} seed ${seed}`);
      for (const c of s.proposal?.changes ?? []) if (r.chance(0.15)) { s.toggle(c.sku); log.push(`toggle ${c.sku}`); }
      for (const g of s.proposal?.suggestions ?? []) if (r.chance(0.4)) { s.addSuggestion(g.sku); log.push(`suggestion ${g.sku}`); }
    }
    let draft = s.proposal;
    if (!draft) continue;
    log.push(`draft ${draft.changes.map(c => `${c.included ? "" : "(off) "}${c.before}→${c.after} ${c.sku} ${c.listed ? "listed" : c.rate}${c.price ? "!" : ""}`).join(", ")}${draft.startOver ? " STARTOVER" : ""} ${JSON.stringify(draft.pricing)}`);
    const before: QuoteUndoState = at.quote.state;
    const want = expected(at, draft), wantCharges = expectedCharges(at, draft);
    const fault = r.int(4);
    if (fault === 0) { for (let i = r.int(3); i > 0; i--) at.service.next(PRICE_LIST_RATES, { late: 0 }); at.service.next(PRICE_LIST_RATES, { answer: new Refusal(503, { error: "Busy.", code: "busy" }) }); }
    let tries = 0;
    do {
      at.send.applyDraft(); at.send.applyDraft();
      await settled(at);
      log.push(`reply ${s.reply} ${s.proposal ? "REST" : ""}`);
      draft = s.proposal;
    } while (draft && ++tries < 4);
    if (draft) { if (tries >= 4) fail("never done"); }
    applied++; if (process.env.LOG) console.log(log.join("\n   "), actual(at));
    if (!deepEqual(actual(at), want)) fail("LINES", { want, got: actual(at) });
    if (!deepEqual(charges(at), wantCharges)) fail("CHARGES", { wantCharges, got: charges(at) });
    if (at.quote.state !== before && !deepEqual(at.quote.state, before)) {
      if (!s.aftermath.canUndo) fail("no undo offered");
      at.send.undoDraft(); await settled(at);
      if (!deepEqual(at.quote.state, before)) fail("UNDO", { reply: s.reply });
    }
    at.app.connection.disconnect?.();
  }
  console.log(`applied ${applied}, bad ${bad.length}\n${bad.slice(0, Number(process.env.SHOW ?? 6)).join("\n")}\nPROBLEMS\n${[...problems.values()].map(p => p.slice(0, 330)).join("\n")}`);
}, 600_000);
