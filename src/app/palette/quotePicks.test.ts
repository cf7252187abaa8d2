/*
 * Plays a user who works on quotes and documents through the palette alone. `pick` finds a command
 * by its title among those on offer and runs it through `runPalettePick`; the tests then compare
 * the next list of titles, the draft, the toast or the calls to the platform. The steps of a test
 * build on each other, so their order matters.
 */
import { expect, test } from "vitest";
import { paletteCommands } from "../../core/palette/paletteCommands";
import { testModel, testWindows } from "../../testing/people/models";
import { lookUp, officeModel } from "../../testing/people/office";
import { signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { company } from "../../testing/service/company/company";
import { MemoryService } from "../../testing/service/memoryService";
import { connectionWith } from "../../testing/service/plandrel";
import type { AppModel } from "../appModel";
import { runPalettePick } from "./palettePicks";
import { paletteContext } from "./paletteState";

/**
 * Keeps two groups only, so that the exact lists below don't depend on search modes, themes or
 * help topics.
 */
const offered = (app: AppModel) =>
  paletteCommands(paletteContext(app, false)).filter(({ group }) => group === "Quote" || group === "Selected");

const titles = (app: AppModel) => offered(app).map(({ title }) => title);

/**
 * Fails at once if the title isn't offered, instead of picking nothing. The palette must be open
 * before the pick, because `runPalettePick` ignores a closed one. Edits are settled at the end,
 * before the next step reads the lines or the titles.
 */
function pick(app: AppModel, title: string): void {
  expect(titles(app)).toContain(title);
  app.palette.open();
  runPalettePick(app, offered(app).find(row => row.title === title)?.id ?? "", testWindows());
  app.quote.edits.settleEdits();
}

test("a quote is composed, copied and taken back by the palette alone", async () => {
  const app = testModel();
  app.connection.useDemo();
  const skus = () => app.quote.draft.lines.map(({ sku }) => sku).join();
  pick(app, "Show quote");
  // The draft has no lines yet, so there is nothing to convert, copy, clear or undo. `toEqual`
  // checks the order of the rows too.
  expect(titles(app)).toEqual([
    "Hide quote",
    "Quote for a new customer",
    "Describe a quote…",
    "Paste a list…",
    "Toe kick & molding…",
    "Import a quote…",
    "Add to quote",
  ]);

  // Each row starts from the lines that the row before has left. Undoing the conversion to
  // unassembled brings B30_WSx back, and redoing it gives B30_WS again. The titles of undo and
  // redo name the change, so they are checked along the way.
  for (const [title, after] of [
    ["Add to quote", "B30_WS"],
    ["Convert to assembled", "B30_WSx"],
    ["Convert to unassembled", "B30_WS"],
    ["Undo: Converted 1 line to unassembled", "B30_WSx"],
    ["Redo: Converted 1 line to unassembled", "B30_WS"],
    ["Clear quote", ""],
    ["Undo: Cleared the quote", "B30_WS"],
  ] as const) {
    pick(app, title);
    expect(skus(), title).toBe(after);
  }
  for (const [title, said] of [
    ["Copy quote text", "Quote copied"],
    ["Copy simple quote text", "Simple quote copied"],
  ] as const) {
    pick(app, title);
    // The toast follows the answer of the clipboard, so it may not be there right after the pick.
    await expect.poll(() => app.toast.text).toBe(said);
  }

  pick(app, "Hide quote");
  // The line is still in the draft, but with the composer hidden the commands that convert, copy
  // or clear it are gone. Those for the selected item, such as "Copy SKU", take their place.
  expect(titles(app)).toEqual([
    "Show quote",
    "Quote for a new customer",
    "Describe a quote…",
    "Paste a list…",
    "Toe kick & molding…",
    "Import a quote…",
    "Open in Plandrel",
    "Add to quote",
    "Copy details",
    "Copy SKU",
    "Edit item…",
  ]);
});

test("a quote is created by the palette, which then offers its link and its page", async () => {
  const asked: string[] = [];
  // Writes both kinds of calls into one list, so that their order can be checked as well.
  const platform = {
    copy: async (text: string) => void asked.push(`copies ${text}`),
    openURL: async (address: string) => void asked.push(`opens ${address}`),
  };
  const { transport } = new MemoryService(company());
  const app = signedInModel(signedInFiles(connectionWith()), { platform, transport });
  app.shown();
  // The same test user adds an item first and then a customer. The command to create the quote is
  // expected only after both.
  pick(await lookUp(app, "items", "B30_WS"), "Add to quote");
  pick(await lookUp(app, "customers"), "Use for quote");
  pick(app, "Show quote");
  await expect.poll(() => titles(app)).toContain("Create & open in Quotes");
  expect(titles(app)).not.toContain("Copy quote link");

  pick(app, "Create & open in Quotes");
  // Waits until the panel has switched to the quotes, which follows the creation.
  await expect.poll(() => app.search.mode).toBe("quotes");
  expect(titles(app)).toContain("Load into quote");
  pick(app, "Copy quote link");
  pick(app, "Open quote in Zoho");
  // Read after the creation, because there is no address before. The copied link and the opened
  // page must both be this one.
  const address = app.quote.creation.createdQuoteURL;
  await expect.poll(() => asked).toEqual([`copies ${address}`, `opens ${address}`]);

  pick(app, "Show quote");
  const shortcuts = offered(app).flatMap(({ shortcut }) => shortcut ?? []);
  // A set drops repeats, so the lists are equal only if no two commands on offer share a shortcut.
  // Commands without a shortcut add nothing to the list.
  expect(shortcuts).toEqual([...new Set(shortcuts)]);
  expect(titles(app)).toContain("Open in Quotes");
});

test("a document is shown, e-mailed and texted by the palette, if its kind has a PDF", async () => {
  const app = await lookUp(officeModel(company()), "invoices");
  pick(app, "PDF…");
  // `toBe` asks for the selected invoice itself, not for an equal copy.
  expect(app.pdf.shown).toBe(app.documents.invoices.selected);
  app.pdf.close();
  for (const [title, channel] of [
    ["Email…", "email"],
    ["Text…", "text"],
  ] as const) {
    pick(app, title);
    expect(app.messages.form).toMatchObject({ channel, target: { id: app.documents.invoices.selectedID } });
    // Closes the form, so that the next round can't pass on the form of this one.
    app.messages.close();
  }
  expect(titles(await lookUp(app, "packages"))).not.toContain("PDF…");
});
