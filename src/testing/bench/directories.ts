import { setTimeout } from "node:timers/promises";
import type { AppModel } from "../../app/appModel";
import { type JSONObject, stringifyJSON } from "../../core/values/json";
import { serviceAtHand, signedInModel } from "../people/signedIn";
import { ZohoRecords, zohoItem } from "../service/zoho/zoho";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { readZoho } from "../service/zoho/zohoRelay";
import {
  against,
  LONGEST_WAIT,
  letterByLetter,
  longestWait,
  milliseconds,
  quantile,
  realFolder,
  timesOf,
  typingIn,
  UNREAD,
} from "./measuring";

/** Ms that a search may take per letter, for the slowest text. */
const MARK = 10;
export const CUSTOMERS = 20_000;
export const INVOICES = 50_000;
const PAYMENTS = 40_000;
const FIRST = "Ann Luis Priya Chen Zoë Marcus Olga Tariq Beth Sam Noor Ivan Grace".split(" ");
const LAST = "Smith Garcia Patel O'Neil Müller Nguyen Kowalski Johnson Rivera Okafor Brown".split(" ");
const TRADES = "Kitchens Builders Remodeling Homes Interiors Carpentry Rentals".split(" ");
const STATUSES = "paid paid paid sent paid overdue partially_paid draft paid".split(" ");

/** Includes the slowest searches: common words that no record has together. */
const MODES = [
  { mode: "customers", typed: ["smith 555", "ann@", "217 555 0142", "garcia builders 19", "kitchens homes rentals"] },
  { mode: "invoices", typed: ["inv-031234", "49999", "patel 2025-03", "paid sent", "0 1 2 3 4 5 6 7 8 9", "0000000"] },
] as const;

/** Measures how each list is synced, saved and loaded, while a user keeps typing. */
export async function benchDirectories(collectGarbage: () => void): Promise<void> {
  const { files, remove } = realFolder();
  const pages = zohoPages();
  const transport = serviceAtHand(({ path, page }) =>
    page ? setTimeout(2, String(pages.get(`${path} ${page}`))) : new Promise(() => {}),
  );
  const start = () => signedInModel(files, { transport });
  // Frees the memory of earlier runs first, because that would slow down the measured code.
  const settle = async () => {
    collectGarbage();
    await setTimeout(1_000);
  };
  await searching(start(), "items");
  const withoutFiles = await startTime(start);
  await searching(start(), "paymentsReceived");

  for (const { mode, typed } of MODES) {
    const letters = letterByLetter(typed);
    await settle();
    const syncing = await searching(start(), mode, letters);
    await settle();
    const began = performance.now();
    const app = start();
    const loading = await searching(app, mode, letters);
    const searchable = performance.now() - began;
    const { all, slowest } = await timesOf(letters, typingIn(app));
    console.log(`
${(mode === "customers" ? CUSTOMERS : INVOICES).toLocaleString("en-US")} ${mode}
  a letter, median      ${milliseconds(quantile(all, 0.5))}
  the slowest text      ${milliseconds(slowest.time)}   “${slowest.text}”, ${against(MARK, slowest.time)}
  loaded from saved     ${milliseconds(searchable)}
  a letter meanwhile    ${milliseconds(loading)}   at most, ${against(LONGEST_WAIT, loading)}
  a letter during sync  ${milliseconds(syncing)}   at most, ${against(LONGEST_WAIT, syncing)}`);
    app.connection.useDemo();
  }
  console.log(`
The start to the first search in 200 items
  without directories   ${milliseconds(withoutFiles)}
  with those above      ${milliseconds(await startTime(start))}`);
  remove();
}

/** Opens a mode, and waits until its records are loaded and saved. Returns the longest ms that a letter took. */
function searching(
  app: AppModel,
  mode: "items" | "customers" | "invoices" | "paymentsReceived",
  letters = [""] as readonly string[],
) {
  const { catalogSync, customers, documents } = app;
  app.search.switchMode(mode);
  app.shown();
  return longestWait(letters, typingIn(app), () => {
    const lists = [catalogSync, customers, ...Object.values(documents)];
    for (const { notice } of lists) if (notice) throw new Error(notice);
    return lists.every(list => !list.isLoading && !list.isSyncing);
  });
}

async function startTime(start: () => AppModel): Promise<number> {
  const { slowest } = await timesOf(["b"], async text => {
    const app = start();
    app.shown();
    while (!app.catalog.hasCatalog) await new Promise(setImmediate);
    await typingIn(app)(text);
    app.connection.useDemo(); // stops loading, so that later measurements aren't disturbed
  });
  return slowest.time;
}

/** Responses made in advance, so that making them isn't measured. */
function zohoPages(): ReadonlyMap<string, string> {
  const many = (count: number, row: (place: number, id: string) => JSONObject) =>
    Array.from({ length: count }, (_, place) => ({ ...row(place, String(460_000_000_000 + place)), ...UNREAD }));
  const pick = (words: readonly string[], place: number) => words[place % words.length] ?? "";
  const name = (place: number) => `${pick(LAST, place)} ${pick(TRADES, place)} ${place % CUSTOMERS}`;
  const number = (place: number) => `INV-${String(INVOICES - place).padStart(6, "0")}`;
  const sale = (place: number) => ({
    customer_id: String(460_000_000_000 + ((place * 7) % CUSTOMERS)),
    customer_name: name(place * 7),
    date: new Date(Date.UTC(2026, 11, 1 - place / 25)).toISOString().slice(0, 10),
    reference_number: `SO-${String((place * 13) % 90_000).padStart(5, "0")}`,
  });

  const zoho = new ZohoRecords(many(200, (place, id) => zohoItem(id, `B${place}_WS`, 5)));
  zoho.of(Contacts).all = many(CUSTOMERS, (place, id) =>
    zohoContact(id, name(place), {
      company_name: name(place),
      first_name: pick(FIRST, place),
      last_name: pick(LAST, place),
      email: `${pick(FIRST, place)}@company${place}.example`,
      phone: `(217) 555-${String(place % 10_000).padStart(4, "0")}`,
      mobile: `(312) ${200 + (place % 700)}-${String((place * 31) % 10_000).padStart(4, "0")}`,
    }),
  );
  const documents = zoho.of(Documents);
  documents.set(
    "invoices",
    many(INVOICES, (place, id) =>
      zohoDocument("invoices", id, {
        ...sale(place),
        invoice_number: number(place),
        status: pick(STATUSES, place),
        total: 100 + place / 4,
      }),
    ),
  );
  documents.set(
    "paymentsReceived",
    many(PAYMENTS, (place, id) =>
      zohoDocument("paymentsReceived", id, {
        ...sale(place),
        invoice_numbers: number(place),
        unused_amount: place % 50 === 0 ? 20 : 0,
      }),
    ),
  );

  const lists = [
    ["inventory", "items", 200],
    ["inventory", "compositeitems", 200],
    ["inventory", "contacts", CUSTOMERS],
    ["books", "invoices", INVOICES],
    ["books", "customerpayments", PAYMENTS],
  ] as const;
  return new Map(
    lists.flatMap(([service, path, count]) =>
      Array.from({ length: count / 200 }, (_, place) => {
        const page = String(place + 1);
        return [`${path} ${page}`, stringifyJSON(readZoho(zoho, { service, path, page }))] as const;
      }),
    ),
  );
}
