/*
 * Starts the app on a simulated computer and checks how links to it are followed. Links arrive
 * with the first start, through `args` or `earlyArgs`, or from a later one through
 * `shell.secondStart`. The results are read from the panel's visibility and state, and from
 * `boxes`, the dialogs opened so far. Following a link is partly asynchronous, so several tests
 * await `panel.state()` just to let it proceed. The last test instead gives `AppLinks` its own
 * windows, to change the quote at an exact moment.
 */
import { expect, test } from "vitest";
import { CatalogStore } from "../../app/catalog/catalogStore";
import { FileStorage } from "../../app/storage/persistence";
import { DemoData } from "../../core/catalog/demoData";
import { Stage, signedInFolder } from "../../testing/computer/stage";
import { Quoting } from "../../testing/people/quoting";
import { ORGANIZATION } from "../../testing/people/signedIn";
import { finishInTessan } from "../../testing/service/quote/plandrelPage";
import { PRICE_LIST_RATES } from "../../testing/service/quote/priceLists";
import { PRICE_LIST_IDS } from "../../testing/service/zoho/zohoBooks";
import { nodeFiles } from "../storage/nodeFiles";
import { AppLinks } from "./appLinks";

/**
 * Inserts the text as it is, so callers must encode spaces themselves, as in `B30%20%20WS`.
 */
const link = (text: string, mode = "items") => `com.quorvel.tessan://open?mode=${mode}&q=${text}`;
/**
 * Has the app's scheme but is neither a search nor a design, so `handleArguments` passes it to the
 * sign-in and no dialog opens.
 */
const CALLBACK = "com.quorvel.tessan://plandrel/callback?state=old";
const DESIGN = finishInTessan({ B30_WS: 2 });
const QUESTION = "Open “Smith kitchen” from the Plandrel?";

// With two search links the last one counts, so B30 wins over W30. A preview build ignores links
// altogether: its query is B30 from the start, and W30 doesn't replace it.
test.each([
  { what: "two search links", args: [link("W30"), "--login", link("B30"), CALLBACK], shows: true, query: "B30" },
  { what: "a link in capitals", args: ["COM.QUORVEL.TESSAN://OPEN?q=B30&mode=items"], shows: true, query: "B30" },
  { what: "a sign-in's callback", args: [CALLBACK], shows: false, query: "" },
  { what: "a link of no kind", args: ["com.quorvel.tessan://elsewhere"], shows: false, query: "" },
  { what: "a link for a preview build", args: [link("W30")], preview: "7", shows: false, query: "B30" },
  { what: "a design for a preview build", args: [DESIGN], preview: "7", shows: false, query: "B30" },
])("a second start with $what shows the panel: $shows", async ({ args, preview = null, shows, query }) => {
  const { shell, panel, boxes } = new Stage({ preview });
  // Hides the panel first, so that only the link can make it visible again.
  panel.events.closing();
  shell.secondStart(args);
  expect([panel.isVisible, (await panel.state()).query, boxes]).toEqual([shows, query, []]);
});

test("the first start follows its link, even one that would stay in the tray", async () => {
  const { panel } = new Stage({ args: ["--updated", link("B30")], isSignedIn: true });
  expect([panel.isVisible, (await panel.state()).query]).toEqual([true, "B30"]);
});

test("a link that is clicked while the app still waits for its files is followed, too", async () => {
  // The arguments of the start itself contain no link, so B30 can only come from `earlyArgs`.
  const { panel } = new Stage({ args: ["--login"], earlyArgs: [link("B30")], isSignedIn: true });
  expect([panel.isVisible, (await panel.state()).query]).toEqual([true, "B30"]);
});

test("a refused link is explained, and opens no panel", () => {
  const { shell, panel, boxes } = new Stage();
  panel.events.closing();
  // Parsing fails on the unknown mode, and the refusal is returned before `showSearch` is reached.
  // With the panel hidden, the warning has no owner.
  shell.secondStart([link("Smith", "suppliers")]);
  expect(panel.isVisible).toBe(false);
  expect(boxes).toMatchObject([
    {
      kind: "warning",
      title: "Tessan",
      message: "Couldn't open the search",
      detail: "This search link can't be opened: its search mode isn't one of Tessan's.",
      buttons: ["OK"],
      owner: undefined,
    },
  ]);
});

test("a warning at the first start comes over the panel, not under it", () => {
  // A search without text is refused, which makes this the shortest way to get a warning.
  const { panel, boxes } = new Stage({ args: [link("")] });
  expect([panel.isVisible, panel.isFocused, boxes.map(({ owner }) => owner === panel)]).toEqual([true, false, [true]]);
});

test("a link types nothing under an open sheet", async () => {
  const { shell, panel, boxes } = new Stage();
  // Reports a sheet as the page would, which makes `isPanelModal` true. The link then still shows
  // the panel but leaves the search field alone.
  panel.events.message({ kind: "field", report: { modal: true } });
  panel.events.closing();
  shell.secondStart([link("B30%20%20WS")]);
  expect([panel.isVisible, (await panel.state()).query]).toEqual([true, ""]);
  expect(boxes.map(({ message, detail }) => [message, detail])).toEqual([
    ["Tessan didn't search for “B30 WS”", "Finish or close what's open in Tessan, then open the link again."],
  ]);
});

test("a link and the filter keys wait until the warning is closed", async () => {
  const { shell, panel, boxes } = new Stage();
  panel.send("tryDemo");
  // The warning keeps `followNext` waiting, so W30 is only stored in `next`. Closing the box lets
  // the loop continue with it.
  shell.secondStart([link("")]);
  shell.secondStart([link("W30")]);
  expect(panel.pressWithCtrl("BracketRight")).toBe(true);
  expect((await panel.state()).query).toBe("B30");
  await boxes[0]?.close();
  expect([panel.pressWithCtrl("BracketRight"), (await panel.state()).query]).toEqual([false, "W30"]);
  // With the box closed, losing the focus hides the panel again. The single box shows that W30 was
  // followed without another warning.
  panel.events.blurred();
  expect([panel.isVisible, boxes.length]).toEqual([false, 1]);
});

// Agreeing drops the waiting search, because it would hide the new quote, so the query stays B30.
// Cancelling returns before that step, and the loop goes on to W30.
test.each([
  { answer: "Open as Quote", button: 0, query: "B30", lines: 1 },
  { answer: "Cancel", button: 1, query: "W30", lines: undefined },
])(
  "a search that is clicked under a design's question follows $answer with $query",
  async ({ button, query, lines }) => {
    const { shell, panel, boxes } = await startedAgain([DESIGN]);
    shell.secondStart([link("W30")]);
    await boxes[0]?.close(button);
    const state = await panel.state();
    expect([state.query, state.quote?.lines.length]).toEqual([query, lines]);
  },
);

/**
 * A design with this version is refused without a question.
 */
const REFUSED_DESIGN = finishInTessan({ B30_WS: 2 }, { version: 2 });

// The first link opens a box, and later ones replace each other in `next`. With links of all
// kinds, place 59 is the last: 59 % 3 is 2, so a refused design is left waiting. The callbacks in
// between never enter `next`.
test.each([
  { what: "searches under a sheet", links: (place: number) => [link(`W${place}`)], isCovered: true },
  { what: "searches that can't be opened", links: (place: number) => [link("W30", `mode${place}`)] },
  { what: "designs that can't be opened", links: (place: number) => [`${REFUSED_DESIGN}&n=${place}`] },
  { what: "links of all kinds", links: (place: number) => [[link(""), CALLBACK, REFUSED_DESIGN][place % 3] ?? ""] },
])("sixty $what open one box, and the next link another", async ({ links, isCovered = false }) => {
  const { shell, panel, boxes } = new Stage();
  panel.send("tryDemo");
  if (isCovered) panel.events.message({ kind: "field", report: { modal: true } });
  for (let place = 0; place < 60; place += 1) {
    // The state is awaited after each start, so that the first box is open while the remaining
    // links arrive.
    shell.secondStart(links(place));
    await panel.state();
  }
  // The loop now follows the last waiting link. It is refused as well, but silently, because
  // `isWarned` is already true.
  await boxes[0]?.close();
  await panel.state();
  expect(boxes.length).toBe(1);
  // `isWarned` belongs to one run of `followNext`. That run has ended, so a new refusal is shown
  // again.
  shell.secondStart(links(0));
  await panel.state();
  expect(boxes.length).toBe(2);
});

test("a sheet that another mode has hidden with its composer holds back neither a link nor the palette", async () => {
  const stage = new Stage();
  const { panel, shell, boxes } = stage;
  for (const intent of ["tryDemo", "addSelectedToQuote"] as const) panel.send(intent);
  panel.send("openTrim", "click");
  expect((await panel.state()).quote?.trim).not.toBeNull();
  // Leaves the trim sheet open in the composer but out of sight, so it must not count as modal for
  // the link or for Ctrl+K.
  panel.send("switchMode", "customers");
  shell.secondStart([link("W30")]);
  panel.pressWithCtrl("KeyK");
  expect([boxes, await panel.state()]).toMatchObject([[], { query: "W30", palette: expect.anything() }]);
  // The hidden sheet still counts here: the palette closes, the trim sheet is kept, and no list is
  // pasted over it.
  panel.send("paletteRun", "quote.pasteList");
  expect(await panel.state()).toMatchObject({ palette: null, pasted: null, quote: { trim: expect.anything() } });
});

/**
 * Starts the app again with these arguments, while it is already running in the demo. The panel is hidden unless
 * `isShown` is true.
 */
async function startedAgain(args: readonly string[], isShown = false): Promise<Stage> {
  const stage = new Stage();
  stage.panel.send("tryDemo");
  if (!isShown) stage.panel.events.closing();
  stage.shell.secondStart(args);
  // A design waits for the catalog before its dialog opens. Without this line, callers could find
  // `boxes` still empty.
  await stage.panel.state();
  return stage;
}

/**
 * Gives `undefined` while there is no quote, which differs from a quote without lines.
 */
async function quoted({ panel }: Stage): Promise<readonly string[] | undefined> {
  return (await panel.state()).quote?.lines.map(({ quantity, title }) => `${quantity} ${title}`);
}

// A design goes before a search, and the first design before later ones. W30 and W3030_WS are
// therefore never followed, and the query stays B30 whatever the answer.
test.each([
  { what: "agreed to", button: 0, shows: true, lines: ["2 B30_WS"] },
  { what: "cancelled", button: 1, shows: false, lines: undefined },
])("of several links the first design is asked about, and $what", async ({ button, shows, lines }) => {
  // Schemes and hosts may arrive in capitals, and such a link must still be recognized as a
  // design.
  const inCapitals = DESIGN.replace("com.quorvel.tessan://quote", "COM.QUORVEL.TESSAN://QUOTE");
  const stage = await startedAgain([link("W30"), inCapitals, finishInTessan({ W3030_WS: 1 })]);
  const { panel, boxes } = stage;
  // Nothing may be shown or quoted before the user has answered.
  expect([panel.isVisible, await quoted(stage)]).toEqual([false, undefined]);
  const answers = { buttons: ["Open as Quote", "Cancel"], defaultButton: 1, cancelButton: 1 };
  expect(boxes).toMatchObject([{ kind: "question", title: "Tessan", message: QUESTION, ...answers, owner: undefined }]);
  await boxes[0]?.close(button);
  expect([panel.isVisible, await quoted(stage), (await panel.state()).query]).toEqual([shows, lines, "B30"]);
});

test.each([
  { what: "question", first: DESIGN, message: QUESTION },
  { what: "refusal", first: REFUSED_DESIGN, message: "Couldn't open the design" },
])("a design's $what lies over the panel, and then the last link counts", async ({ first, message }) => {
  const { shell, panel, boxes } = await startedAgain([first], true);
  expect([panel.isVisible, boxes[0]?.owner === panel]).toEqual([true, true]);
  // Each link replaces the one before it in `next`, so the design in the middle is never asked
  // about and only B36 is searched.
  for (const other of [link("W30"), finishInTessan({ W3030_WS: 1 }), link("B36")]) shell.secondStart([other]);
  // Cancels on purpose. Agreeing to the question would discard the waiting search for B36.
  await boxes[0]?.close(boxes[0].cancelButton);
  expect([boxes.map(box => box.message), (await panel.state()).query]).toEqual([[message], "B36"]);
});

test("a design that is clicked again under its question isn't asked about twice, and a changed one is", async () => {
  const { shell, panel, boxes } = await startedAgain([DESIGN]);
  // Equals `current`, so `handleArguments` leaves nothing waiting. After the answer `current` is
  // cleared, and the same link may ask again.
  shell.secondStart([DESIGN]);
  await boxes[0]?.close(1);
  shell.secondStart([DESIGN]);
  await panel.state();
  // The quantity makes this a different link, so it waits under the second question and gets the
  // third.
  shell.secondStart([finishInTessan({ B30_WS: 3 })]);
  await boxes[1]?.close(1);
  await panel.state();
  expect(boxes.map(box => box.message)).toEqual([QUESTION, QUESTION, QUESTION]);
  // Closing without a button number agrees here, so the quote gets the changed quantity of 3.
  await boxes[2]?.close();
  expect((await panel.state()).quote?.lines.map(({ quantity }) => quantity)).toEqual(["3"]);
});

test("a design that starts the app waits for the saved catalog, and is asked about over the panel", async () => {
  const dataFolder = signedInFolder();
  const storage = new FileStorage(dataFolder, nodeFiles);
  // The catalog below is saved for this same organization, so that the app finds it when it
  // starts.
  storage.write("preferences-v1.json", { tourCompleted: true, organization: ORGANIZATION });
  const items = DemoData.items(Date.now());
  const saved = { items, searchOrder: items, syncedAt: Date.now(), includesComposite: true };
  await new CatalogStore(storage).save(
    { ...saved, organizationID: ORGANIZATION.id, region: "com" },
    new AbortController().signal,
  );
  const stage = new Stage({ dataFolder, args: [DESIGN] });
  // Polls, because the question opens only after the saved catalog has been read, which can take
  // longer than one call of `state`.
  await expect
    .poll(() => stage.boxes.map(({ message, owner }) => [message, owner === stage.panel]))
    .toEqual([[QUESTION, true]]);
  await stage.boxes[0]?.close();
  expect(await quoted(stage)).toEqual(["2 B30_WS"]);
});

test("a link that is clicked again while the app starts opens one box, over the panel", async () => {
  const { shell, panel, boxes } = new Stage({ args: [DESIGN], isLoading: true });
  // `isBusy` is true until the panel has loaded, so both starts only fill `next`, the second with
  // the same link. Loading then follows it once.
  shell.secondStart([DESIGN]);
  await panel.state();
  panel.events.loaded();
  await panel.state();
  expect(boxes.map(({ message, detail, owner }) => [message, detail, owner === panel])).toEqual([
    ["Couldn't open “Smith kitchen”", expect.stringMatching(/^Tessan's catalog isn't loaded yet\./), true],
  ]);
});

test("a design is refused after all when the quote has become busy under the question", async () => {
  const at = await Quoting.with("TK8_WS");
  // Records the panel and the warnings in one list, so the check below also proves that the panel
  // was never shown.
  const seen: string[] = [];
  const links = new AppLinks(at.app, {
    isPanelModal: false,
    showSearch: () => seen.push("the panel"),
    warn: async (...texts) => void seen.push(...texts),
    async confirm() {
      // Holds back the rates, so that choosing a price list leaves a request running when the
      // question is answered. The design passed the first check and fails the one after `confirm`.
      at.service.hold(PRICE_LIST_RATES);
      at.send.selectPriceList(PRICE_LIST_IDS.trade);
      return true;
    },
  });
  // Has to come first, because a new `AppLinks` is busy and would only store the link. With
  // nothing waiting, this call ends at once and clears `isBusy`.
  links.panelLoaded();
  links.handleArguments([DESIGN]);
  await expect
    .poll(() => seen)
    .toEqual([
      "Couldn't open “Smith kitchen”",
      "Wait for the current Zoho request to finish, then use Finish in Tessan again.",
    ]);
  // The refused design must leave the existing quote as it was.
  expect(at.lines).toEqual(["1 TK8_WS 20.00"]);
});
