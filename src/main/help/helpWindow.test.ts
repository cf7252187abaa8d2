import { expect, test } from "vitest";
import { HELP_TOPICS } from "../../core/help/helpLibrary";
import { Stage } from "../../testing/computer/stage";

function withHelp(): Stage {
  const stage = new Stage();
  stage.chooseInTray("Quorvel Tessan Help");
  return stage;
}

async function shown({ help }: Stage) {
  const { query, results, selected } = await help.state();
  return { query, first: results[0]?.id, heading: results[0]?.heading, selected: selected?.id };
}

test("it opens in the panel's place at the first topic, and beside a pinned one", async () => {
  const stage = withHelp();
  expect([stage.help.isFocused, stage.panel.isVisible]).toEqual([true, false]);
  expect(await shown(stage)).toMatchObject({ heading: "Start here", selected: "getting-started" });

  stage.panel.send("togglePanelPin");
  stage.shell.secondStart([]);
  stage.help.pressWithCtrl("Comma");
  stage.settings.press("F1");
  expect([stage.help.isFocused, stage.panel.isVisible]).toEqual([true, true]);
});

test("a search shows its best match, and what was picked in it stays while it is found", async () => {
  const stage = withHelp();
  for (const expected of [
    { query: "ctrl k", first: "command-palette", heading: null, selected: "command-palette" },
    { query: "flat pack", first: "assembled", heading: null, selected: "assembled" },
    { query: "  ", first: "getting-started", heading: "Start here", selected: "assembled" },
    { query: "xylophone", first: undefined, heading: undefined, selected: undefined },
    { query: "?", first: "getting-started", heading: null, selected: "getting-started" },
    { query: "ctrl", first: "command-palette", heading: null, selected: "command-palette" },
  ]) {
    stage.help.send("setQuery", expected.query);
    expect(await shown(stage)).toEqual(expected);
  }
  stage.help.send("select", "shortcuts");
  stage.help.send("setQuery", "ctrl k");
  expect(await shown(stage)).toMatchObject({ first: "command-palette", selected: "shortcuts" });
});

test.each([
  { from: "getting-started", key: "ArrowDown", to: "connect" },
  { from: "getting-started", key: "ArrowUp", to: "getting-started" },
  { from: HELP_TOPICS.at(-1)?.id, key: "ArrowDown", to: HELP_TOPICS.at(-1)?.id },
  { from: "unknown", key: "ArrowUp", to: "getting-started" },
] as const)("$key goes from $from to $to", async ({ from, key, to }) => {
  const stage = withHelp();
  stage.help.send("select", from);
  expect(stage.help.press(key)).toBe(true);
  expect((await shown(stage)).selected).toBe(to);
});

test("its search is kept while it is closed, until Escape or a topic from the palette clears it", async () => {
  const stage = withHelp();
  const { help, panel } = stage;
  help.send("setQuery", "flat pack");
  const { focusRequest } = await help.state();
  help.pressWithCtrl("KeyF");
  help.pressWithCtrl("KeyW");
  panel.send("showHelp");
  expect(await help.state()).toMatchObject({ query: "flat pack", focusRequest: focusRequest + 2 });
  help.press("Escape");
  expect([help.isVisible, (await help.state()).query]).toEqual([true, ""]);
  help.press("Escape");
  expect(help.isVisible).toBe(false);

  help.send("setQuery", "flat pack");
  panel.send("paletteOpen");
  panel.send("paletteRun", "help-topic:privacy");
  expect(await shown(stage)).toMatchObject({ query: "", selected: "privacy" });
});
