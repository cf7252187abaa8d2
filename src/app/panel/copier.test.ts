/*
 * Checks what reaches the clipboard and what the toast says about it. `app.copy` copies a text at
 * once, while `app.copy.later` is called when a text is still to come and returns the function
 * that takes it. Such a late text is copied only if the clipboard hasn't been used for something
 * else since. The tests replace the platform's clipboard with one that waits, fails or collects
 * the texts in `copied`.
 */
import { expect, test, vi } from "vitest";
import { catalogOf } from "../../core/catalog/catalog";
import { testModel } from "../../testing/people/models";
import { item } from "../../testing/records/items";
import type { AppModel } from "../appModel";
import { copier } from "./copier";
import { Toast } from "./toast";

test("a text is said to be copied once it is on the clipboard, and a failure is said too", async () => {
  // Becomes the promise's `resolve` once the copy starts, so the test decides when the clipboard
  // answers.
  let finish = () => {};
  const app = testModel({ copy: () => new Promise(resolve => (finish = resolve)) });
  const copying = app.copy("B30_WS", "SKU");
  // Lets waiting promise callbacks run, so that a toast shown too early would be seen.
  await null;
  expect(app.toast.text).toBeNull();
  finish();
  await expect.poll(() => app.toast.text).toBe("SKU copied");
  expect(await copying).toBe(true);

  // Keeps the expected failure out of the test's output.
  const error = vi.spyOn(console, "error").mockReturnValue();
  const held = testModel({ copy: () => Promise.reject(new Error("The clipboard is held.")) });
  expect(await held.copy("B30_WS", "SKU")).toBe(false);
  expect(held.toast.text).toBe("SKU could not be copied. Try again.");
  expect(held.toast.isFailure).toBe(true);
  error.mockRestore();
});

test("a text that comes late takes nothing's place on the clipboard, and says that it is there", async () => {
  const copied: string[] = [];
  const app = testModel({ copied });
  const first = app.copy.later();
  app.copy(null, "SKU"); // Copied nothing, so the link may still be copied.
  first("https://pay/1", "Payment link");
  await expect.poll(() => copied).toEqual(["https://pay/1"]);
  // The SKU is copied after this call but before the second link arrives. The link must not
  // replace it, so the toast only says that it can be copied.
  const second = app.copy.later();
  app.copy("B30_WS", "SKU");
  await expect.poll(() => app.toast.text).toBe("SKU copied");
  second("https://pay/2", "Payment link");
  await expect.poll(() => app.toast.text).toBe("Payment link can be copied now");
  expect(copied).toEqual(["https://pay/1", "B30_WS"]);
  const late = app.copy.later();
  // Stands for a text copied in another program. The app has copied nothing itself since `later`,
  // so it can notice this only by reading the clipboard.
  vi.spyOn(app.options.platform, "readText").mockResolvedValue("Ann's number, from a chat");
  await null;
  late("https://pay/2", "Payment link");
  await expect.poll(() => app.toast.text).toBe("Payment link can be copied now");
  const third = app.copy.later();
  // A picture counts as a newer copy too. It isn't added to `copied`, which therefore still holds
  // the two texts from before.
  await app.quotePictures.copyQuotePicture(new Uint8Array(), 1, 1);
  third("https://pay/3", "Payment link");
  await expect.poll(() => app.toast.text).toBe("Payment link can be copied now");
  expect(copied).toHaveLength(2);
});

test("only of a text that came late it is said again that it was copied", async () => {
  vi.useFakeTimers();
  const { platform } = testModel({ copied: [] }).options;
  // The callback uses `toast` inside its own initializer, so its type has to be written out.
  const toast: Toast = new Toast(
    () => toast.follow(),
    () => true,
  );
  const copy = copier(platform, toast);
  // Covers the toast of the copy with another one, waits until that one has expired, and returns
  // what is shown then. Null means that the copy isn't mentioned again.
  const saidLast = async () => {
    await vi.advanceTimersByTimeAsync(5);
    toast.show("B30_WS added");
    await vi.advanceTimersByTimeAsync(1_600);
    return toast.text;
  };
  // The text is handed over in the same turn as `later`, so it isn't late and its message isn't
  // repeated.
  copy.later()("https://pay/1", "Payment link");
  expect(await saidLast()).toBeNull();
  const late = copy.later();
  // This short pause is enough for the text to count as late.
  await null;
  late("https://pay/2", "Payment link");
  expect(await saidLast()).toBe("Payment link copied");
  vi.useRealTimers();
});

const search = (text: string, mode: "items" | "customers" | "quotes") => (app: AppModel) =>
  app.search.search(text, mode);
/**
 * The only item has a name but neither a SKU nor a description, so both kinds of copy find
 * nothing.
 */
const withoutTexts = ({ catalog }: AppModel) => catalog.replace(catalogOf([item({ sku: "", name: "B30 hinge" })]));
const selected = ({ search }: AppModel) => search.records.copySelection();
const identifier = ({ search }: AppModel) => search.records.copyIdentifier();
const NONE_SELECTED = "Nothing is selected to copy.";

test.each([
  {
    what: "an item without a description",
    first: withoutTexts,
    copy: selected,
    says: "There is no description to copy.",
  },
  { what: "an item without a SKU", first: withoutTexts, copy: identifier, says: "There is no SKU to copy." },
  {
    what: "a line whose item has no SKU",
    first: withoutTexts,
    copy: ({ lineItems }: AppModel) => lineItems.copyItemSKU("101"),
    says: "There is no SKU to copy.",
  },
  { what: "no item", first: search("zz", "items"), copy: selected, says: NONE_SELECTED },
  { what: "no customer", first: search("zz", "customers"), copy: identifier, says: NONE_SELECTED },
  { what: "no quote", first: search("zz", "quotes"), copy: selected, says: NONE_SELECTED },
  {
    what: "an empty composer",
    // Needs no step, because the quote has no lines at the start.
    first: () => {},
    copy: ({ quoteActions }: AppModel) => quoteActions.copyQuoteDraft(),
    says: "There is no quote to copy.",
  },
])("of $what nothing is copied, and the panel says so", async ({ first, copy, says }) => {
  const copied: string[] = [];
  const app = testModel({ copied });
  app.connection.useDemo();
  first(app);
  // Removes messages from the setup, so that the toast checked below comes from the copy.
  app.toast.clear();
  copy(app);
  await null;
  // Checks three things at once: the message, its display as a failure, and that nothing reached
  // the clipboard.
  expect([app.toast.text, app.toast.isFailure, copied]).toEqual([says, true, []]);
});
