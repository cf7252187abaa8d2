/*
 * Checks for each file in `ROWS` that the app never destroys user data that it couldn't read. Each
 * row puts recognizable data into a file and names an action of the app that writes this file. One
 * test holds the file for a number of accesses, the other damages its content. Both then let the
 * app act twice on the same `FileStorage`, which remembers between the actions what it couldn't
 * read. In the end, the recognizable data must still be somewhere on the disk, under whatever
 * name.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { defaultAppearance } from "../../core/appearance/appearanceSettings";
import { defaultTheme } from "../../core/appearance/theme";
import { DemoCheckouts } from "../../core/checkout/demoCheckouts";
import { newCustomerQuoteProgress } from "../../core/newCustomers/newCustomer";
import type { NewCustomerCheckpoint } from "../../core/newCustomers/newCustomerCheckpoint";
import { newCustomerQuoteForm } from "../../core/newCustomers/newCustomerForm";
import { makeDraft } from "../../core/quote/quoteDraft";
import { SquareHolds } from "../../core/squareSales/hold/squareHolds";
import { heldFiles } from "../../testing/computer/heldFiles";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { testModel } from "../../testing/people/models";
import { line, quoteCustomer } from "../../testing/records/quotes";
import { recordOf } from "../../testing/records/records";
import { connectionWith } from "../../testing/service/plandrel";
import { AppearanceSyncStore } from "../appearance/appearanceSyncStore";
import { ThemeLibrary } from "../appearance/themeLibrary";
import { DemoCheckoutStore } from "../checkout/demoCheckoutStore";
import { MessageLogStore } from "../messages/messageLogStore";
import { NewCustomerQuoteStore } from "../newCustomers/newCustomerQuoteStore";
import { MoneyNoteStore } from "../owed/moneyNoteStore";
import { PaletteModel } from "../palette/paletteModel";
import { PlandrelCredentialStore } from "../plandrel/plandrelCredentialStore";
import { QuoteSending } from "../quote/books/quoteSending";
import { PendingSalespeople } from "../records/documents/pendingSalespeople";
import { DemoRefundStore } from "../refunds/demoRefundStore";
import { SquareHoldStore } from "../squareSales/squareHoldStore";
import { KeptChoices } from "./keptChoices";
import type { NamedFile } from "./keptFiles";
import { FileStorage } from "./persistence";
import { PreferencesModel } from "./preferencesModel";

const KEY = { booksID: "700", inventoryID: "700", region: "com" } as const;
const CHECKPOINT = "new-customer-quotes/com-700-700.json";
const OURS = "ours-1a2b";
const OUR_NUMBER = 1_700_011_122_233;
/**
 * Finds our data in each form that the rows save it: as plain text, as base64 in the sign-in file,
 * or as a number in files that have no suitable text. The nine characters of `OURS` become twelve
 * in base64, of which the first ten are compared.
 */
const OUR_TEXTS = new RegExp(`${OURS}|${btoa(OURS).slice(0, -2)}|${OUR_NUMBER}`);
const THEME = { ...defaultTheme(), id: "custom:ours", name: OURS };
const REFUND = { id: OURS, state: "completed", amount: "5.00", createdAt: "2026-01-05T15:00:00Z" };

interface Row {
  /** User's data in the file, which must never be lost. */
  readonly saved: object;
  /** Next action of the app that writes the file. */
  readonly use: (storage: FileStorage) => unknown;
}

const ignore = () => {};

/** Every file of the app needs a row here, or the code doesn't compile. */
const ROWS: Readonly<Record<NamedFile | typeof CHECKPOINT, Row>> = {
  "preferences-v1.json": {
    saved: { quoteCompany: { name: OURS } },
    use: storage => new PreferencesModel(storage, ignore).change({ basis: "accounting" }),
  },
  "appearance-v1.json": {
    saved: { themes: [THEME] },
    use: storage => new ThemeLibrary(storage, ignore).duplicate(defaultTheme()),
  },
  "appearance-draft-v1.json": {
    saved: THEME,
    use: storage => new ThemeLibrary(storage, ignore).keepChanges(),
  },
  "appearance-before-sign-in-v1.json": {
    saved: { appearance: { themes: [THEME] }, mode: "dark" },
    use: storage => new AppearanceSyncStore(storage).holdLook({ appearance: defaultAppearance(), mode: "light" }),
  },
  "appearance-sync-v1.json": {
    saved: { account: `${OURS}@quorvel.example`, revision: 3 },
    use(storage) {
      const store = new AppearanceSyncStore(storage);
      // Changes only the revision and takes the rest from what the store has read.
      store.change({ ...store.state, revision: 4 });
    },
  },
  "appearance-unsent-v1.json": {
    saved: { looks: [{ look: { appearance: { themes: [THEME] } }, state: { account: "sam@quorvel.example" } }] },
    use: storage => new AppearanceSyncStore(storage).keepUnsent({ appearance: defaultAppearance(), mode: "light" }),
  },
  "sign-in-v1.json": {
    saved: { sealed: btoa(OURS) },
    use: storage => new PlandrelCredentialStore(storage, secretsOf(storage)).read(),
  },
  "sent-messages.json": {
    saved: { messages: [{ key: OURS, channel: "email", recipient: "", time: 5, isConfirmed: false }] },
    use: storage => new MessageLogStore(storage).begin({ key: "other", channel: "email", recipient: "ann@a.example" }),
  },
  "sent-quotes.json": {
    saved: { sends: [{ content: OURS, lines: [], others: [], customerID: "201", total: "5" }] },
    use: storage =>
      new QuoteSending(storage, () => {}).remember(makeDraft({ customer: quoteCustomer(), lines: [line()] })),
  },
  "pending-salespeople-v1.json": {
    saved: { "com:700": { "quote:501": [{ id: "71", name: OURS, email: "" }] } },
    async use(storage) {
      const place = { region: "com", organizationID: "700", kind: "quote", id: "502" } as const;
      const pending = new PendingSalespeople(storage);
      await pending.saveNoted(place, { id: "72", name: "Ben", email: "" }, async () => recordOf("quote", {}));
    },
  },
  "refund-starts-v1.json": {
    saved: { [OURS]: "r1" },
    use: storage => new MoneyNoteStore(storage).keep("other", "r2"),
  },
  "quote-history.json": {
    saved: { quotes: [{ id: OURS, replaces: "5", askedAt: "", askedBy: "" }] },
    // The model gets only the file functions, not `storage` with its notes about unread files. Its
    // accesses still count as held ones, because they go through the same wrapper.
    use: storage => testModel({ files: storage.files }).quoteHistory.replaced("6", "7"),
  },
  "square-holds-v2.json": {
    saved: { "8": { operations: true, holds: [{ key: OURS, list: "sales", at: 1000, state: "unknown" }] } },
    use: storage => new SquareHoldStore(storage).save("7", { ...SquareHolds.none, operations: true }),
  },
  "demo-checkouts-v1.json": {
    saved: { checkouts: [{ id: OURS, charge: "5" }] },
    use(storage) {
      const store = new DemoCheckoutStore(storage);
      const quote = { id: "501", number: "QT-501", customer: "Ann Smith", total: null };
      return store.save(DemoCheckouts.start(store.load(), quote, 5));
    },
  },
  "demo-refunds-v1.json": {
    saved: { refunds: [REFUND], owed: [] },
    use(storage) {
      const store = new DemoRefundStore(storage);
      return store.keep({ ...store.latest, owed: new Map() });
    },
  },
  "updates.json": {
    saved: { automaticallyChecks: false, lastCheck: OUR_NUMBER },
    use: storage => testModel({ files: storage.files }).updates.setAutomaticallyChecks(true),
  },
  "palette-usage.json": {
    saved: { [OURS]: { count: 2, last: 5 } },
    use: storage => new PaletteModel(storage, ignore).record("other"),
  },
  "panel-frame.json": {
    saved: { frame: { x: 1, y: 2, width: OUR_NUMBER, height: 600 }, maximized: false },
    // The change alters nothing, but `change` saves after each call, so the file is written all
    // the same.
    use: storage => new KeptChoices(storage, "panel-frame.json", { decode: saved => saved }).change(all => all),
  },
  [CHECKPOINT]: {
    saved: { ...KEY, form: { lastName: OURS }, progress: newCustomerQuoteProgress(), draft: { lines: [] } },
    use(storage) {
      const form = newCustomerQuoteForm();
      // Has the same `KEY` as the saved content above, so that both belong to the same unfinished
      // quote. The cast is needed because the literal doesn't have the exact type of a checkpoint.
      const begun = { ...KEY, form, progress: newCustomerQuoteProgress(), draft: makeDraft() };
      return new NewCustomerQuoteStore(storage).save(begun as unknown as NewCustomerCheckpoint);
    },
  },
};

const encode = (text: string) => new TextEncoder().encode(text);
/**
 * Replaces the encryption of the system. `encrypt` only turns text into bytes, and `decrypt`
 * ignores its input and returns a valid connection, so the sealed text in the row needn't contain
 * one.
 */
const secretsOf = (_: FileStorage) => ({
  isAvailable: true,
  encrypt: encode,
  decrypt: () => JSON.stringify(connectionWith()),
});

const files = Object.entries(ROWS).map(([name, row]) => ({ name, ...row }));
let disk: Map<string, Uint8Array>;
beforeEach(() => {
  disk = new Map();
  vi.spyOn(console, "error").mockReturnValue();
});

/** Ignores that a store refuses to write, but not a programming error. */
async function used(use: Row["use"], storage: FileStorage): Promise<void> {
  try {
    await use(storage);
  } catch (error) {
    // A refusal such as `HeldFile` is a good outcome here, because the file stays as it was. A
    // `TypeError` would mean that the row or the store is broken, and the test would pass without
    // having written anything.
    if (error instanceof TypeError) throw error;
  }
}

/**
 * Searches all files, not just the one in the row, because a damaged file may have been renamed.
 * This decoder replaces invalid bytes instead of throwing, so it can also read the damaged files.
 */
const isKept = () => [...disk.values()].some(bytes => OUR_TEXTS.test(new TextDecoder().decode(bytes)));

test.each(files)("$name is never written over while another program has it, nor right after", async row => {
  const { name, saved, use } = row;
  // A store may access its file several times in one action. The different counts free the file at
  // different points of it, and the last one never does.
  for (const heldReads of [1, 2, 3, 5, Number.POSITIVE_INFINITY]) {
    disk.set(name, encode(JSON.stringify(saved)));
    let reads = 0;
    // Counts only accesses to the row's file, because `&&` skips the counter for other paths. With
    // `heldReads` at 2, the counter is 0 and 1 for the first two accesses, which fail, and the
    // third goes through.
    const storage = new FileStorage(
      "",
      heldFiles(memoryFiles(disk), path => path === name && reads++ < heldReads),
    );
    await used(use, storage);
    // Frees the file for good. Infinity isn't less than any count, not even than an infinite one,
    // and adding 1 doesn't change it.
    reads = Number.POSITIVE_INFINITY;
    await used(use, storage);
    // A `KeptChoices` from the first action may still wait with a queued change. This retry lets
    // it read the file and write, which is one more occasion to lose the data.
    storage.tryAgain();
    expect(isKept(), `held ${heldReads} times`).toBe(true);
  }
});

test.each(files)("$name that can't be understood stays, there or beside the new one", async ({ name, saved, use }) => {
  const whole = JSON.stringify(saved);
  // The first text lacks its closing brace. The next two are valid JSON, but an array and a string
  // instead of an object. The last begins with a byte that can't occur in UTF-8, so that decoding
  // fails before parsing.
  for (const text of [whole.slice(0, -1), `["${OURS}"]`, `"${OURS}"`, `\xff${whole}`]) {
    // Without this, a renamed file from the previous text could satisfy `isKept`.
    disk.clear();
    // Makes one byte of each character, so "\xff" becomes the single byte 0xFF. A `TextEncoder`
    // would write it as two valid bytes, and decoding would succeed.
    disk.set(
      name,
      Uint8Array.from(text, character => character.charCodeAt(0)),
    );
    const storage = new FileStorage("", memoryFiles(disk));
    await used(use, storage);
    // The second action meets what the first one left: a new file, or still the damaged one.
    await used(use, storage);
    expect(isKept(), text).toBe(true);
  }
});
