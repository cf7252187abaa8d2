import { expect, test } from "vitest";
import { Stage } from "../../testing/stage";

const link = (text: string, mode = "items") => `com.quorvel.tessan://open?mode=${mode}&q=${text}`;
const CALLBACK = "com.quorvel.tessan://plandrel/callback?state=old";

test.each([
  { what: "two search links", args: [link("W30"), "--login", link("B30"), CALLBACK], shows: true, query: "B30" },
  { what: "a link in capitals", args: ["COM.QUORVEL.TESSAN://OPEN?q=B30&mode=items"], shows: true, query: "B30" },
  { what: "a sign-in's callback", args: [CALLBACK], shows: false, query: "" },
  { what: "a link of no kind", args: ["com.quorvel.tessan://elsewhere"], shows: false, query: "" },
  { what: "a link for a preview build", args: [link("W30")], preview: "7", shows: false, query: "B30" },
])("a second start with $what shows the panel: $shows", async ({ args, preview = null, shows, query }) => {
  const { shell, panel, boxes } = new Stage({ preview });
  panel.events.closing();
  shell.secondStart(args);
  expect([panel.isVisible, (await panel.state()).query, boxes]).toEqual([shows, query, []]);
});

test("the first start follows its link, even one that would stay in the tray", async () => {
  const { panel } = new Stage({ args: ["--updated", link("B30")], isSignedIn: true });
  expect([panel.isVisible, (await panel.state()).query]).toEqual([true, "B30"]);
});

test("a refused link is explained, and opens no panel", () => {
  const { shell, panel, boxes } = new Stage();
  panel.events.closing();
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
  const { panel, boxes } = new Stage({ args: [link("")] });
  expect([panel.isVisible, panel.isFocused, boxes.map(({ owner }) => owner === panel)]).toEqual([true, false, [true]]);
});

test("a link types nothing under an open sheet", async () => {
  const { shell, panel, boxes } = new Stage();
  panel.events.message({ kind: "field", report: { modal: true } });
  panel.events.closing();
  shell.secondStart([link("B30%20%20WS")]);
  expect([panel.isVisible, (await panel.state()).query]).toEqual([true, ""]);
  expect(boxes.map(({ message, detail }) => [message, detail])).toEqual([
    ["Tessan didn't search for “B30 WS”", "Finish or close what's open in Tessan, then open the link again."],
  ]);
});

test("links and the filter keys wait until the last warning is closed", async () => {
  const { shell, panel, boxes } = new Stage();
  panel.send("tryDemo");
  shell.secondStart([link("")]);
  shell.secondStart([link("W30")]);
  expect(boxes.map(({ message }) => message)).toEqual(["Couldn't open the search", "Tessan didn't search for “W30”"]);
  for (const box of boxes) {
    expect(panel.pressWithCtrl("BracketRight")).toBe(true);
    await box.close();
  }
  expect([panel.pressWithCtrl("BracketRight"), (await panel.state()).query]).toEqual([false, "B30"]);
  shell.secondStart([link("W30")]);
  expect((await panel.state()).query).toBe("W30");
  panel.events.blurred();
  expect(panel.isVisible).toBe(false);
});
