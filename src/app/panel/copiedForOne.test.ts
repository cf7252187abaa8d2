/*
 * Checks that a slow copy for one customer doesn't replace a later copy for another. `office` sets
 * up two customers, a clipboard and a service with random delays, and each entry of `WAYS` starts
 * one kind of copy. `whose` then tells from the clipboard which customer its content belongs to.
 * The last test runs each kind for the first customer, followed by each kind for the second, and
 * keeps pasting to catch a wrong content that is there only briefly. Timers are fake, so time
 * passes only through `wait`.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { dec } from "../../core/values/decimal";
import { panelIntents } from "../../main/panel/panelIntents";
import { seededChance } from "../../testing/badDay/seededChance";
import { testWindows } from "../../testing/people/models";
import { smallShop } from "../../testing/people/quoting";
import { signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { MemoryService } from "../../testing/service/memoryService";
import { SquareLinks } from "../../testing/service/money/squareLinks";
import { connectionWith } from "../../testing/service/plandrel";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";

/** Quote ID of each customer. */
const CUSTOMERS = { "Ann Plain": "501", "Bill Ohio": "502" } as const;
type Name = keyof typeof CUSTOMERS;
type Office = Awaited<ReturnType<typeof office>>;

/**
 * The async variant lets promises settle between the timers, which chains of requests need.
 */
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** Two customers with a quote and a payment link each, already loaded. From now on, responses take up to 2 s. */
async function office(seed: number) {
  const chance = seededChance(seed);
  const zoho = smallShop();
  // `place` counts from 0, so the customers get the IDs 11 and 12, matching their quotes 501 and
  // 502.
  const quotes = Object.entries(CUSTOMERS).map(([name, id], place) =>
    zohoDocument("quotes", id, { total: 2000, date: "2026-01-09", customer_name: name, customer_id: `${11 + place}` }),
  );
  zoho.of(Documents).set("quotes", quotes);
  for (const quote of quotes) zoho.of(SquareLinks).make(quote, dec("500"));
  const service = new MemoryService(zoho);
  // The clipboard is a property of a shared object. `Object.assign` below returns this same
  // object, so the tests see what `copy` writes later.
  const at = { clipboard: "" };
  const platform = {
    readText: async () => (at.clipboard.startsWith("picture") ? "" : at.clipboard),
    copyImage: (png: Uint8Array) => copy(`picture ${new TextDecoder().decode(png)}`),
  };
  const copy = async (text: string) => {
    at.clipboard = text;
  };
  const app = signedInModel(signedInFiles(connectionWith()), { transport: service.transport, copy, platform });
  const send = panelIntents(app, testWindows());
  app.shown();
  for (const mode of ["customers", "quotes"] as const) {
    send.switchMode(mode);
    await wait(3_000);
  }
  for (const id of Object.values(CUSTOMERS)) {
    look({ app, send }, id);
    await wait(3_000);
  }
  // Set last, so that the loading above isn't delayed. The delays come from the seed, so a failing
  // seed can be run again.
  service.delay = () => chance.below(2_000);
  return Object.assign(at, { app, chance, send, zoho });
}

function look({ app, send }: Pick<Office, "app" | "send">, quoteID: string): void {
  app.search.search("", "quotes");
  send.selectDocument(quoteID);
}

/**
 * Clears the draft first, so that nothing of the other customer stays in it. `addSelectedToQuote`
 * is called twice: with an item selected it adds a line, with a customer selected it sets the
 * customer.
 */
function compose({ app, send }: Office, name: Name): void {
  send.clearQuote();
  app.search.search("", "items");
  send.selectItem("1");
  send.addSelectedToQuote();
  app.search.search(name, "customers");
  send.addSelectedToQuote();
  app.quoteActions.showQuoteComposer();
}

/** Copies the picture as the page does after Ctrl+C. */
async function copyPicture({ app, send }: Office): Promise<void> {
  // The picture opens after a delay. `setTimeout` is fake here, so this loop goes on only while
  // the test is in `wait`.
  while (!app.quotePictures.isOpen) await new Promise(resolve => setTimeout(resolve, 50));
  send.awaitPictureCopy();
  const source = await app.quotePictures.quotePictureSource();
  // Without a source there is nothing to copy, and the clipboard keeps what it has.
  if ("error" in source) return;
  app.quotePictures.pictureAccepted();
  // The customer's name stands in for the image. `copyImage` decodes it again, so the clipboard
  // reads "picture Ann Plain" and `whose` can find the name.
  const png = new TextEncoder().encode(source.data.customer);
  await app.quotePictures.copyQuotePicture(png, 1, 1);
  send.closePicture();
}

const WAYS: { readonly [what: string]: (at: Office, name: Name) => void } = {
  "a payment link"(at, name) {
    look(at, CUSTOMERS[name]);
    // Takes the last link of the quote, since a quote can have several.
    const [link] = at.zoho.of(SquareLinks).ofQuote(CUSTOMERS[name]).toReversed();
    at.send.copyPaymentLink(link?.id ?? "");
  },
  "a new payment link"(at, name) {
    look(at, CUSTOMERS[name]);
    at.send.beginPaymentRequest();
    at.send.setPaymentAmount(CUSTOMERS[name], "700");
    at.send.requestPayment(CUSTOMERS[name]);
  },
  "a quote's text"(at, name) {
    compose(at, name);
    at.send.copyQuoteDraft();
  },
  "a picture"(at, name) {
    compose(at, name);
    at.send.makeQuotePicture();
    // Not awaited, so that the test can start the next copy while this one is still under way.
    void copyPicture(at);
  },
  "a quote in Books"(at, name) {
    look(at, CUSTOMERS[name]);
    at.send.copySelection();
  },
};

/**
 * A payment link holds no name, so it is traced by its ID to the quote and its customer. Other
 * content is searched for one of the two names. If neither is found, the whole text is returned,
 * which makes the comparison fail and shows the content.
 */
const whose = ({ clipboard, zoho }: Office) => {
  const link = zoho.of(SquareLinks).all.find(({ id }) => clipboard.endsWith(`link=${id}`));
  return link ? link.quote.customer_name : (/Ann Plain|Bill Ohio/.exec(clipboard)?.[0] ?? clipboard);
};

test("a copy that finds nothing leaves nothing of the customer before", async () => {
  const at = await office(1);
  for (const copy of Object.values(WAYS)) {
    copy(at, "Ann Plain");
    // Leaves time for several answers in a row, each of which takes less than 2 s.
    await wait(8_000);
    expect(whose(at)).toBe("Ann Plain");
    // No quote matches, so nothing is selected. The copy must then empty the clipboard, or the
    // user would paste what belongs to the customer before.
    at.app.search.search("Bob Nobody", "quotes");
    at.send.copySelection();
    await wait(100);
    expect(whose(at)).toBe("");
  }
});

/**
 * Five kinds give 25 pairs, including each kind followed by itself.
 */
const PAIRS = Object.keys(WAYS).flatMap(first => Object.keys(WAYS).map(second => ({ first, second })));

test.each(PAIRS)("after $first for Ann and $second for Bill, he is never sent what is hers", async pair => {
  for (const seed of [1, 2, 3, 4]) {
    const at = await office(seed);
    WAYS[pair.first]?.(at, "Ann Plain");
    // The second copy starts up to 4 s after the first, so it can fall before, between or after
    // the answers to the first.
    await wait(at.chance.below(4_000));
    at.send.closePicture();
    WAYS[pair.second]?.(at, "Bill Ohio");
    // Collected only after the second copy was started, because until then the first customer's
    // content is right. 100 pastes at 100 ms cover 10 s.
    const pasted = new Set<unknown>();
    for (let pastes = 0; pastes < 100; pastes += 1) {
      await wait(100);
      pasted.add(whose(at));
    }
    // An empty clipboard is fine while the second copy is on its way. The second customer must
    // still appear, so a copy that never arrives fails too.
    expect(
      [...pasted].filter(name => name !== ""),
      `seed ${seed}`,
    ).toEqual(["Bill Ohio"]);
  }
});
