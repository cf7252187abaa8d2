/*
 * Plays a workday of many salespeople against one Zoho company, in simulated time, and prints how
 * much of the request limits they use. One app first reads the lists without limits; copies of its
 * files, aged differently, then start one app per person. The day advances in fixed steps: each
 * may begin looks, checkouts, payment requests, copied quotes and changes by others, and then lets
 * time pass. Requests for Zoho go through the transport, which counts them and may refuse them
 * before they are answered. The counters are shared by all apps.
 */
import type { AppModel } from "../../app/appModel";
import type { Files } from "../../app/storage/files";
import { sleep } from "../../core/http/http";
import type { Transport } from "../../core/http/transport";
import type { SearchMode } from "../../core/panel/searchMode";
import { fieldAmount } from "../../core/paymentLinks/paymentLink";
import { Decimal } from "../../core/values/decimal";
import { type JSONObject, objectArray, parseJSONObject, stringifyJSON } from "../../core/values/json";
import { memoryFiles } from "../computer/memoryFiles";
import { simulateTime } from "../computer/simulatedTime";
import { signedInFiles, signedInModel } from "../people/signedIn";
import { MemoryService } from "../service/memoryService";
import { SquareRegister } from "../service/money/squareRegister";
import { connectionWith } from "../service/plandrel";
import { ZOHO_WRITE, type ZohoRecords, zohoStock } from "../service/zoho/zoho";
import { relayed } from "../service/zoho/zohoAnswers";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { bigCompany, SIZES } from "./bigCompany";
import { against } from "./measuring";

const SECOND = 1_000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const OPENS = Date.UTC(2026, 0, 15, 14);
/** Requests that Zoho allows a company per minute on most plans, for Inventory and Books each. */
const A_MINUTE = 100;
const A_DAY = 10_000;
/** Percentage of the daily limit that the app may use. The rest is for busier days and other programs. */
const MARK = 50;
const ANSWERS_AFTER = 250;
/**
 * The simulated day moves on by this much at a time. Intervals that are tested with === 0 have to
 * be multiples of it.
 */
const STEP = 5 * SECOND;

const LOOKS: readonly (readonly [mode: SearchMode, text: string])[] = [
  ["items", "b30"],
  ["items", "w3030"],
  ["quotes", "smith"],
  ["items", "sink"],
  ["customers", "garcia"],
  ["items", "db24"],
  ["invoices", "patel"],
  ["items", "pantry"],
  ["quotes", "brown"],
  ["items", "toe"],
];
/**
 * With 40 people, one of them starts a look every 360 / 40 = 9 seconds.
 */
const BETWEEN_LOOKS = 6 * MINUTE;
const A_LOOK = 45 * SECOND;
const WORKDAY = 9 * HOUR;
/** Ms between payments in person: 50 a day, which is every seventh quote. */
const BETWEEN_CHECKOUTS = WORKDAY / 50;
const A_PAYMENT = 3 * MINUTE;
/** Ms between requests for a deposit by payment link. */
const BETWEEN_REQUESTS = WORKDAY / 20;
/** Ms between quotes given to customers as a picture or text. */
const BETWEEN_COPIES = WORKDAY / 20;

interface Company {
  readonly people: number;
  /** 1 stands for a company with 50,000 items and 50,000 invoices. */
  readonly size: number;
  readonly hours: number;
}

/**
 * Simulates a day on which a company's salespeople share its request limit at Zoho, in a few minutes. The largest
 * company needs 9 GB: `NODE_OPTIONS=--max-old-space-size=13000 PEOPLE=20 SIZE=1 npm run bench -- allowance`. HOURS=1
 * gives a quick result.
 */
export async function benchAllowance(): Promise<void> {
  const time = simulateTime(OPENS - DAY);
  const { PEOPLE = 40, SIZE = 0.1, HOURS = WORKDAY / HOUR } = process.env;
  const company = { people: Number(PEOPLE), size: Number(SIZE), hours: Number(HOURS) };
  console.log(`\n${company.people} people for ${company.hours} hours, ${SIZES.items * company.size} items`);
  const day = new SalesDay(company, time.pass);
  await day.run();
  console.log(day.summary);
}

/**
 * Requests to one Zoho product against its limits per day and per minute. A refused request counts
 * in the minute, but neither in the day's total nor in the counts by kind.
 */
class Allowance {
  readonly asked = new Map<string, number>();
  used = 0;
  refused = 0;
  busiest = 0;
  private minute = 0;
  private inMinute = 0;

  /** Counts a request. Returns Zoho's error code, or null if no limit is reached. */
  take(what: string): { readonly code: number } | null {
    // Minutes are those of the clock and don't slide: 100 requests at the end of one and 100 at
    // the start of the next all pass.
    const minute = Math.floor(Date.now() / MINUTE);
    if (minute !== this.minute) [this.minute, this.inMinute] = [minute, 0];
    this.inMinute += 1;
    this.busiest = Math.max(this.busiest, this.inMinute);
    // The request is already counted in the minute, so the 100th passes and the 101st is refused.
    // If both limits are reached, the code is the daily one.
    if (this.used >= A_DAY || this.inMinute > A_MINUTE) {
      this.refused += 1;
      return { code: this.used >= A_DAY ? 45 : 44 };
    }
    this.used += 1;
    this.asked.set(what, (this.asked.get(what) ?? 0) + 1);
    return null;
  }
}

class SalesDay {
  private allowances = { inventory: new Allowance(), books: new Allowance() };
  /**
   * False while yesterday's lists are read, so that those requests are neither counted nor
   * refused.
   */
  private isLimited = false;
  private written = 0;
  private looks = 0;
  private failedLooks = 0;
  private readonly creates: (number | null)[] = [];
  private checkouts = 0;
  private sales = 0;
  private requests = 0;
  private copies = 0;
  /** Apps whose salesperson is busy with a customer. */
  private readonly serving = new Set<AppModel>();
  /** Quotes that no customer has paid yet. */
  private readonly openQuotes: JSONObject[];
  private readonly zoho: ZohoRecords;
  private readonly service: MemoryService;

  constructor(
    private readonly company: Company,
    private readonly pass: (milliseconds: number) => Promise<void>,
  ) {
    const sizes = Object.entries(SIZES).map(([kind, count]) => [kind, Math.round(count * company.size)]);
    this.zoho = bigCompany(Object.fromEntries(sizes));
    this.service = new MemoryService(this.zoho);
    const documents = this.zoho.of(Documents);
    documents.set("quotes", documents.all("quotes").map(addedUp));
    this.openQuotes = documents.all("quotes").filter(({ status }) => status === "sent");
  }

  get summary(): string {
    const { creates, failedLooks, looks } = this;
    const products = Object.entries(this.allowances).map(([name, { asked, used, refused, busiest }]) => {
      const kinds = [...asked].sort(([, left], [, right]) => right - left).map(([what, count]) => `${what} ${count}`);
      const percent = (100 * used) / A_DAY;
      const share = `${percent.toFixed(1)}% of the day's ${A_DAY}, ${against(MARK, percent, "%")}`;
      return `  ${name.padEnd(10)} ${used} requests, ${share}, ${refused} refused, ${busiest} in the busiest minute
             ${kinds.join(", ")}`;
    });
    const refused = creates.filter(time => time === null).length;
    const slowest = Math.max(...creates.map(time => time ?? 0));
    const megabytes = this.written / this.company.people / 1e6;
    return `${products.join("\n")}
  looks      ${looks}, ${failedLooks} with a failure in sight
  Create     ${creates.length} times, ${refused} refused, the slowest after ${slowest} ms
  Checkout   ${this.checkouts} on the register, ${this.sales} sold
  requests   ${this.requests} payment links
  copies     ${this.copies} pictures and texts of quotes
  written    ${megabytes.toFixed(0)} MB by each`;
  }

  private get used(): string {
    return Object.entries(this.allowances)
      .map(([name, { used, refused }]) => `${name} ${used} requests, ${refused} refused`)
      .join("; ");
  }

  async run(): Promise<void> {
    const { people, hours } = this.company;
    // Reading the lists has to be over before the counters are reset and the limits begin, so that
    // the figures hold only the day itself.
    const saved = await this.listsOfYesterday();
    this.allowances = { inventory: new Allowance(), books: new Allowance() };
    this.written = 0;
    this.isLimited = true;
    const apps: AppModel[] = [];
    const steps = (hours * HOUR) / STEP;
    for (let step = 0; step < steps; step += 1) {
      const now = step * STEP;
      // The salespeople start one after another, each with a search.
      while (apps.length < people && now >= (apps.length * BETWEEN_LOOKS) / people) {
        // Spreads the ages of the lists evenly over 8 days. With 40 people, the first has lists
        // from 2.4 hours ago and the last from 7.9 days ago.
        const age = ((apps.length + 0.5) / people) * 8 * DAY;
        apps.push(this.start(this.agedFiles(saved, age + 37 * apps.length)));
      }
      if (now % (30 * SECOND) === 0) for (const app of apps) app.tick();
      if (now % (2 * MINUTE) === 0) this.sell(step);
      // The interval of 648 seconds is no multiple of a step, so the test finds the first step at
      // or after it: at 650 seconds the remainder is 2, below 5. The work isn't awaited, as it
      // needs the time that this loop passes.
      if (now % BETWEEN_CHECKOUTS < STEP) void this.serve(apps, this.checkOut);
      if (now % BETWEEN_REQUESTS < STEP) void this.serve(apps, this.requestPayment);
      if (now % BETWEEN_COPIES < STEP) void this.serve(apps, this.copyQuote);
      for (const [person, app] of apps.entries()) {
        if (this.serving.has(app)) continue;
        // Time since the person's own start. It isn't negative, because an app is only started
        // once that moment has come.
        const since = now - (person * BETWEEN_LOOKS) / people;
        // Each person begins at another entry of the searches: person 3 takes entry 3 first and
        // entry 4 at the next look.
        const visit = person + Math.floor(since / BETWEEN_LOOKS);
        if (since % BETWEEN_LOOKS < STEP) this.look(app, visit);
        else if (since % BETWEEN_LOOKS >= A_LOOK && since % BETWEEN_LOOKS < A_LOOK + STEP) this.leave(app, visit);
      }
      await this.pass(STEP);
      if ((now + STEP) % HOUR === 0) console.log(`  after ${(now + STEP) / HOUR} h: ${this.used}`);
    }
    for (const app of apps) app.connection.useDemo();
  }

  private look(app: AppModel, visit: number): void {
    const [mode, text] = LOOKS[visit % LOOKS.length] ?? ["items", ""];
    app.shown();
    app.search.search(text, mode);
  }

  private leave(app: AppModel, visit: number): void {
    this.looks += 1;
    const { records } = app.search;
    // Read before the query is emptied and the panel hidden, while a failure would still be in
    // sight.
    const problem = app.search.mode === "items" ? app.itemRefresh.detailError : app.activeDocument?.detailError;
    if (problem || records.notice) this.failedLooks += 1;
    if (visit % 10 === 0) void this.create(app);
    records.query = "";
    app.hidden();
  }

  /** Opens the next unpaid quote in the app of a free salesperson. */
  private async serve(apps: readonly AppModel[], how: (app: AppModel, quoteID: string) => Promise<void>) {
    const free = apps.filter(each => !this.serving.has(each));
    // The number of quotes left picks the person. With nobody free, the index is NaN, no app is
    // found and the method ends on the next line.
    const [app, quote] = [free[this.openQuotes.length % free.length], this.openQuotes.pop()];
    if (!app || !quote) return;
    // Entered before the first wait, so that neither the regular looks nor another customer take
    // this app meanwhile. The last line releases it.
    this.serving.add(app);
    app.shown();
    app.search.search(String(quote.estimate_number), "quotes");
    await sleep(10 * SECOND);
    const id = String(quote.estimate_id);
    if (app.shownQuote?.id === id) await how(app, id);
    app.quote.hide();
    app.search.records.query = "";
    app.hidden();
    this.serving.delete(app);
  }

  private readonly checkOut = async (app: AppModel, quoteID: string): Promise<void> => {
    app.checkouts.start();
    await sleep(A_PAYMENT);
    const register = this.zoho.of(SquareRegister);
    const [sale] = register.ofQuote(quoteID);
    if (!sale) return;
    this.checkouts += 1;
    register.collect(sale.id);
    await sleep(30 * SECOND);
    // The app has had 30 seconds to learn of the payment; only a sale that it shows as completed
    // counts as sold.
    if (app.checkouts.sale(quoteID)?.state === "completed") this.sales += 1;
  };

  private readonly requestPayment = async ({ paymentLinks }: AppModel, quoteID: string): Promise<void> => {
    paymentLinks.beginRequest();
    await sleep(15 * SECOND);
    // The link isn't counted here, but when the app copies it, in the function that start passes
    // in.
    paymentLinks.requestPayment(quoteID);
    await sleep(45 * SECOND);
  };

  private readonly copyQuote = async (app: AppModel): Promise<void> => {
    const { quoteActions, quotePictures } = app;
    quoteActions.addSelectedToQuote();
    // Waits before the first check, as reading may not have begun right after the quote was added.
    do await sleep(10 * SECOND);
    while (app.quote.isBusy || app.quote.choices.isReading);
    // The number of copies so far decides between text and picture. A text is counted when the app
    // copies it and a picture below, so after a failure the same kind is tried again.
    if (this.copies % 2 === 0) quoteActions.copyQuoteSimpleText();
    else {
      quotePictures.makeQuotePicture();
      await sleep(10 * SECOND);
      const source = await quotePictures.quotePictureSource();
      if (!("error" in source)) this.copies += 1;
      quotePictures.pictureClosed();
    }
    await sleep(20 * SECOND);
  };

  private async create(app: AppModel): Promise<void> {
    const began = Date.now();
    const body = { customer_id: "1" };
    const made = app.connection.zoho?.client.request("estimates", { service: "books", body });
    // Both outcomes become an entry, ms or null, so this doesn't reject and leave can go on
    // without awaiting it. An app without a connection to Zoho gives null too.
    this.creates.push(
      await (made ?? Promise.reject(new Error("Signed out."))).then(
        () => Date.now() - began,
        () => null,
      ),
    );
  }

  /** Changes records as the office and the web shop would. */
  private sell(step: number): void {
    const documents = this.zoho.of(Documents);
    // Called at every 24th step, so step % 300 goes 0, 24, 48 and is back at 0 after 25 calls: the
    // changes stay among the first 300 invoices.
    const [quote, invoice] = [documents.next("quotes"), documents.all("invoices")[step % 300]];
    documents.add("quotes", zohoDocument("quotes", String(quote.estimate_id), quote));
    // The step in the notes makes each change a real one, even for an invoice that is already
    // paid.
    documents.change("invoices", String(invoice?.invoice_id), { status: "paid", balance: 0, notes: String(step) });
    this.zoho.change(String(this.zoho.items[step % 500]?.item_id), zohoStock(step % 40));
  }

  /** Files with all lists. One app reads them from Zoho, and the others get copies. */
  private async listsOfYesterday(): Promise<Map<string, Uint8Array>> {
    const files = new Map<string, Uint8Array>();
    const app = this.start(signedInFiles(connectionWith(), this.counted(memoryFiles(files))));
    app.shown();
    for (const mode of ["items", "customers", "quotes", "invoices", "paymentsReceived"] as const) {
      app.search.switchMode(mode);
      await this.pass(10 * MINUTE);
    }
    app.hidden();
    await this.pass(MINUTE);
    // A copy of the map, so that files the app replaces after this don't get into the others'
    // copies.
    const saved = new Map(files);
    app.connection.useDemo();
    await this.pass(15 * HOUR);
    return saved;
  }

  /** Copies the files as if their lists had last been read in full `age` ms ago. */
  private agedFiles(saved: ReadonlyMap<string, Uint8Array>, age: number): Files {
    const files = this.counted(memoryFiles(new Map(saved)));
    const readLarge = async (path: string) => {
      const bytes = (await files.readLarge(path)) as Uint8Array<ArrayBuffer> | null;
      // The same array means that the app hasn't replaced the file yet. Once it has written its
      // own, the time in that file is left as it is.
      if (!bytes || saved.get(path) !== bytes) return bytes;
      // The first line is a JSON head and ends with a line feed, byte 10. The line feed stays with
      // the rest, so only the head is exchanged.
      const end = bytes.indexOf(10);
      const head = parseJSONObject(new TextDecoder().decode(bytes.subarray(0, end)));
      const aged = stringifyJSON({ ...head, wholeAt: Date.now() - age });
      return Buffer.concat([new TextEncoder().encode(aged), bytes.subarray(end)]);
    };
    return { ...files, readLarge };
  }

  private counted(files: Files): Files {
    const count = (bytes: Uint8Array) => {
      this.written += bytes.length;
      return bytes;
    };
    return {
      ...files,
      replace: (path, bytes) => files.replace(path, count(bytes)),
      writeLarge: (path, pieces) => files.writeLarge(path, Array.from(pieces, count)),
    };
  }

  private start(files: Files): AppModel {
    const copy = async (text: string) => {
      // The app copies payment links as well as texts of quotes. What begins with http is counted
      // as a link.
      if (text.startsWith("http")) this.requests += 1;
      else this.copies += 1;
    };
    return signedInModel(files, { transport: this.transport, requestInterval: 750, copy });
  }

  private readonly transport: Transport = async (request, signal) => {
    const url = new URL(request.url);
    await new Promise(done => setTimeout(done, ANSWERS_AFTER));
    if (!url.pathname.endsWith("/zoho")) return this.service.transport(request, signal);
    const isWrite = `${request.method} ${url.pathname}` === ZOHO_WRITE;
    const path = isWrite ? "Create" : (url.searchParams.get("path") ?? "");
    const product = isWrite || url.searchParams.get("service") === "books" ? "books" : "inventory";
    // The path estimates/123 becomes "estimates alone", so requests for single records share one
    // count. With a page, the path estimates counts as "pages of estimates".
    const what = url.searchParams.has("page") ? `pages of ${path}` : path.replace(/\/\d+/, " alone");
    const refusal = this.isLimited ? this.allowances[product].take(what) : null;
    const answer = (body: object) => ({ status: 200, text: stringifyJSON(body), header: () => null });
    if (refusal) return answer(relayed(429, refusal));
    // A creation is answered here and doesn't reach the service, so it uses up a request but adds
    // no record.
    if (isWrite) return answer(relayed(201, { code: 0 }));
    return this.service.transport(request, signal);
  };
}

/** Quote whose total is the sum of its lines, because the composer refuses any other. */
function addedUp(quote: JSONObject): JSONObject {
  const lines = objectArray(quote.line_items) ?? [];
  // A quote without a list of lines is added up as if the list were empty.
  return { ...quote, total: Decimal.sum(lines.map(({ item_total }) => fieldAmount(item_total))) };
}
