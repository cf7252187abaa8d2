import { describe, expect, test } from "vitest";
import { dec } from "../../core/values/decimal";
import { annsRecords, Editing } from "../../testing/people/editing";
import { MemoryService } from "../../testing/service/memoryService";
import { CHECKOUTS } from "../../testing/service/money/checkouts";
import { SquareLinks } from "../../testing/service/money/squareLinks";
import { SquareRegister } from "../../testing/service/money/squareRegister";
import type { ZohoRecords } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";

/**
 * Opens the editor of Ann's quote after `give` has sent it to her. The quote has a base for $100.00 and a wall cabinet
 * for $50.00.
 */
async function givenOut(give: (zoho: ZohoRecords, quote: object) => void): Promise<Editing> {
  const zoho = annsRecords();
  give(zoho, zoho.of(Documents).find("quotes", "501") ?? {});
  const at = await Editing.beside("quote", new MemoryService(zoho));
  await expect.poll(() => at.app.paymentLinks.known.latest("501")).not.toBeNull();
  await at.open();
  return at;
}

const inPane = ({ state }: Editing) => state.documents?.detail?.square?.outdated;

describe.each([
  {
    link: 150,
    rate: "40",
    says: "QT-501 comes to $90.00 by now, and its customer was asked for $150.00. Cancel its link",
  },
  {
    link: 150,
    rate: "300",
    says: "QT-501 comes to $350.00 by now, and its customer was asked for $150.00, which was all of it",
  },
  { link: 60, rate: "40", says: null },
  { link: 60, rate: "300", says: null },
])("a quote with a link for $link whose base is sold for $rate from now on", ({ link, rate, says }) => {
  test("says at once what the customer could pay, in its editor and its pane", async () => {
    const at = await givenOut((zoho, quote) => zoho.of(SquareLinks).make({ ...quote }, dec(`${link}`)));
    at.typeLine(0, "rate", rate);
    await at.save();
    expect(at.saves).toHaveLength(1);
    const { text = "", isPartial } = at.sheet.result ?? {};
    expect([isPartial, inPane(at)]).toEqual([says !== null, says && expect.stringContaining(says)]);
    expect(text).toContain(says ?? "Saved in Zoho Books.");
  });
});

test.each([
  { what: "for it alone", quotes: "QT-501", says: "QT-501 comes to $90.00 by now, and its customer has paid $120.00." },
  { what: "for it and one that takes the rest", quotes: "QT-501, QT-502", says: null },
  {
    what: "for it and one that takes little of it",
    quotes: "QT-501, QT-503",
    says: "QT-503 comes to $20.00 by now, and its customer has paid $30.00.",
  },
])("a quote that is lowered after a deposit $what: what is too much by now is told once", async ({ quotes, says }) => {
  const at = await givenOut(zoho => {
    const documents = zoho.of(Documents);
    documents.add("quotes", zohoDocument("quotes", "502", { total: 200 }));
    documents.add("quotes", zohoDocument("quotes", "503", { total: 20 }));
    const deposit = { status: "paid", balance: 0, total: 120, project_or_estimate_name: quotes };
    documents.add("retainerInvoices", zohoDocument("retainerInvoices", "699", deposit));
  });
  at.typeLine(0, "rate", "40");
  await at.save();
  await expect.poll(() => at.app.documents.retainerInvoices.record("699")).not.toBeNull();
  const told = [at.sheet.result?.text ?? "", ...at.app.outdatedQuotes.leftWork.map(({ text }) => text)];
  const isSaid = (text: string) => text.includes("Put the difference right with them.");
  expect(told.filter(isSaid)).toEqual(says ? [expect.stringContaining(says)] : []);
});

describe("a quote whose payment is being taken on Register", () => {
  const onRegister = () => givenOut((zoho, quote) => zoho.of(SquareRegister).putOn({ ...quote }, "Dana Whitfield"));

  test("is changed once somebody knows that, and then says what not to do", async () => {
    const at = await onRegister();
    at.typeLine(0, "quantity", "2");
    await at.save();
    expect(at.saves).toHaveLength(0);
    expect(at.sheet.message).toContain("QT-501 is on Square Register, where $150.00 may be taken");
    const saved = () => at.save().then(() => at.sheet.result?.text); // Save is ignored until the user has had time to read the warning.
    await expect.poll(saved).toContain("Don't take payment on quote QT-501: it is $250.00");
  });

  test("has its notes changed without a word", async () => {
    const at = await onRegister();
    at.type("notes", "Call first");
    await at.save();
    expect(at.sheet.result).toMatchObject({ text: "Saved in Zoho Books.", isPartial: false });
  });

  test("is changed all the same while the service doesn't say", async () => {
    const at = await givenOut(() => {});
    at.service.always(CHECKOUTS, { answer: "dropped" });
    at.typeLine(0, "quantity", "2");
    await at.save();
    expect(at.sheet.result?.text).toBe("Saved in Zoho Books.");
  });
});
