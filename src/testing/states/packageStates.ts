/*
 * Prepares panel states of the sheet that combines quotes into one payment link, for tests of the
 * page. An entry opens a `Packaging` scenario, acts on it through `send`, and has `shown` turn the
 * result into a panel state. Changes to the service, such as held requests, come before the action
 * they are meant to affect.
 */
import type { JSONObject } from "../../core/values/json";
import { annsHome, Packaging } from "../people/packaging";
import { MemoryService } from "../service/memoryService";
import { CREATE_COMBINED_LINK, QUOTE_PACKAGE } from "../service/money/quotePackage";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { shown } from "./quoteStates";

const LONG = {
  customer_name: "Bartholomew-Alexander Featherstonehaugh & Daughters Custom Kitchens of Worthington, LLC",
  reference_number: "Second floor apartment above the showroom, kitchen with pantry and breakfast room",
  total: 1_234_567.89,
  currency_code: "CAD",
};

/** Opens the sheet to combine three quotes with `changes`, and `more` further quotes. */
async function withQuotes(changes: JSONObject, more = 0, prefix = "QT-"): Promise<Packaging> {
  const zoho = annsHome();
  const documents = zoho.of(Documents);
  for (const id of ["501", "502", "503"]) {
    // `estimate_number` comes after the spread, so it wins over a number in `changes`. The default
    // prefix gives "QT-501" for 501.
    documents.change("quotes", id, { ...changes, estimate_number: prefix + id });
  }
  // Further IDs start at 510 and so stay clear of 501 to 503. With `more` = 15 they are 510 to
  // 524.
  const others = Array.from({ length: more }, (_, place) =>
    zohoDocument("quotes", `${510 + place}`, { status: "sent" }),
  );
  for (const quote of others) documents.add("quotes", quote);
  return Packaging.at(["502", "503", ...others.map(quote => String(quote.estimate_id))], new MemoryService(zoho));
}

async function linked(at: Packaging): Promise<Packaging> {
  at.send.createPackageLink();
  await at.settled();
  return at;
}

/** Every state of the sheet that combines quotes, for tests of the page. */
export const PACKAGES = {
  begun: async () => shown(await Packaging.at()),
  planned: async () => shown(await Packaging.at(["502", "503"])),
  async deducted() {
    const at = await Packaging.at(["502", "503"]);
    at.send.toggleDeduction("601");
    at.send.toggleDeduction("creditnote:701");
    at.send.moveDeduction("creditnote:701", "502");
    return shown(at);
  },
  async loading() {
    const at = await Packaging.at();
    // Held after the sheet has opened, so that only what the toggle asks for stays unanswered.
    at.service.hold(QUOTE_PACKAGE);
    at.send.toggleQuoteInPackage("502");
    return shown(at);
  },
  async making() {
    const at = await Packaging.at(["502", "503"]);
    at.service.hold(CREATE_COMBINED_LINK);
    // `linked` isn't used here, because it waits until the sheet has settled, and the request is
    // being held.
    at.send.createPackageLink();
    return shown(at);
  },
  async made() {
    return shown(await linked(await Packaging.at(["502", "503"])));
  },
  async unfinished() {
    const at = await Packaging.at(["502", "503"]);
    // Must be set before `linked` asks for the link.
    at.square.squareAnswers = false;
    return shown(await linked(at));
  },
  async problems() {
    const at = await Packaging.at(["502", "503"]);
    // Each charge goes to a different quote, so one state shows all three inputs side by side.
    at.send.setPackageCharge("501", "1,25");
    at.send.setPackageCharge("502", "900");
    at.send.setPackageCharge("503", "");
    return shown(at);
  },
  async long() {
    const at = await withQuotes(LONG, 0, "QT-COLUMBUS-2026-000000184-REVISED-");
    at.send.toggleDeduction("601");
    return shown(await linked(at));
  },
  many: async () => shown(await withQuotes({}, 15)),
};

/** Quote that is part of a combined payment link. */
export async function packageOfQuote() {
  const at = await linked(await Packaging.at(["502", "503"]));
  at.send.closePackage();
  return shown(at);
}
