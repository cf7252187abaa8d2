import { expect, test } from "vitest";
import type { SearchMode } from "../../../core/panel/searchMode";
import { panelIntents } from "../../../main/panel/panelIntents";
import { nextTurn } from "../../computer/timers";
import { annAndBob } from "../../people/customerEditing";
import { annsRecords } from "../../people/editing";
import { testWindows } from "../../people/models";
import { editorAtRest, lookUp, officeModelAt } from "../../people/office";
import { annsPayment } from "../../people/paymentEditing";
import type { Quoting } from "../../people/quoting";
import { annsReturn } from "../../people/returnEditing";
import { MemoryService } from "../../service/memoryService";
import { ZohoRecords, zohoItem } from "../../service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../../service/zoho/zohoDocuments";
import { NORMAL } from "../../shot";
import { collecting, atRest as linksAtRest, records } from "../../states/paymentLinkStates";
import { kitchen } from "../../states/quoteStates";
import { onePageForTests } from "../onePage";
import { focused, openComposer, press } from "../quote/composerPage";

const pages = onePageForTests();

const DOOR = zohoItem("1", "DOOR", 5, { description: "Oak" });

function packed(): ZohoRecords {
  const zoho = new ZohoRecords();
  const line_items = [zohoLine("601", DOOR, 2)];
  zoho.of(Documents).add("packages", zohoDocument("packages", "501", { line_items, notes: "Two pallets" }));
  return zoho;
}

async function editing(zoho: ZohoRecords, mode: SearchMode, text: string) {
  const app = officeModelAt(new MemoryService(zoho));
  const send = panelIntents(app, testWindows());
  while (mode === "items" && !app.catalog.hasCatalog) await nextTurn();
  await lookUp(app, mode, text);
  send.editSelected();
  const settled = async () => app.editors.open && editorAtRest(app.editors.open);
  await settled();
  return { app, send, settled };
}

/** Field of each editor, other than the first. Zoho returns amounts with cents. */
const EDITED = [
  { mode: "customers", text: "Ann", zoho: annAndBob(), field: "Phone", saved: "102" },
  { mode: "items", text: "DOOR", zoho: new ZohoRecords([DOOR]), field: "Sales description", saved: "102" },
  { mode: "packages", text: "501", zoho: packed(), field: "Package notes", saved: "102" },
  { mode: "quotes", text: "501", zoho: annsRecords(), field: "Customer notes", saved: "102" },
  { mode: "invoices", text: "501", zoho: annsRecords(), field: "Rate", saved: "102.00" },
  { mode: "paymentsReceived", text: "901", zoho: annsPayment(), field: "Applied to INV-501", saved: "102.00" },
  { mode: "salesReturns", text: "501", zoho: annsReturn(), field: "Reason", saved: "102" },
] as const;

test("after a save the caret is where it was, in every editor", async () => {
  const composer = await openComposer(pages, await kitchen(), { viewport: NORMAL });
  const { page, answer, turnTo } = composer;
  for (const { mode, text, zoho, field: name, saved } of EDITED) {
    const at = await editing(zoho, mode, text);
    await turnTo(at);
    const field = page.getByRole("textbox", { name }).last();
    await field.fill("12");
    await press(page, "ArrowLeft");
    await answer();
    if (mode === "customers") await page.getByRole("button", { name: "Save" }).click();
    else await press(page, "Control+Enter");
    await answer();
    if (at.app.editors.open?.confirmation) {
      await page.getByRole("button", { name: "Confirm", disabled: false }).waitFor();
      await press(page, "Control+Enter");
      await answer();
    }
    await at.settled();
    await answer();
    expect(at.app.editors.open?.result, mode).not.toBeNull();
    await press(page, "0");
    expect(await field.inputValue(), mode).toBe(saved);
    at.send.closeEdit();
    await answer();
  }
});

interface Visit {
  /** Button that opens a sheet or form, or the name of a menu. */
  readonly opener: string;
  readonly isMenu?: boolean;
  /** Button that closes the sheet again. Default: the Escape key. */
  readonly closer?: string | RegExp;
  /** Element with the focus after closing. Default: the opener. */
  readonly on?: string;
}

const COMPOSER: readonly Visit[] = [
  { opener: "Replace or combine lines" },
  { opener: "Toe kick & molding…" },
  { opener: "Import", on: "Search items" },
  { opener: "Paste a list", on: "Search items" },
  { opener: "Describe…" },
  { opener: "By the mile", closer: "By the mile" },
  { opener: "Pre-tax discount", isMenu: true },
];

const QUOTE: readonly Visit[] = [
  { opener: "Status", isMenu: true, on: "Search quotes" },
  { opener: "Edit…" },
  { opener: "Email…" },
  { opener: "Combine quotes…" },
  { opener: "All sales orders…" },
  { opener: "All checkouts…" },
  { opener: "Request payment with Square…", closer: "Cancel", on: "Search quotes" },
  { opener: "Cancel link…", closer: /^Keep it/ },
  { opener: "Cancel link…", closer: /^Cancel link [^…]*$/, on: "RET-00001, $500.00" },
];

test("whatever opens and closes leaves the keyboard where it was, and the next letter is seen", async () => {
  const desks = [
    { at: await kitchen(), visits: COMPOSER, rest: (at: Quoting) => at.atRest() },
    { at: await collecting(records("500")), visits: QUOTE, rest: linksAtRest },
  ];
  const { page, answer, turnTo } = await openComposer(pages, await kitchen(), { viewport: NORMAL });
  for (const { at, visits, rest } of desks) {
    const settle = async () => {
      await answer();
      await rest(at);
      await answer();
    };
    for (const { opener, isMenu, closer, on = opener } of visits) {
      await turnTo(at);
      if (isMenu) await page.getByRole("combobox", { name: opener }).press("Space");
      else await page.getByRole("button", { name: opener }).first().press("Enter");
      await settle();
      if (closer) await page.getByRole("button", { name: closer, exact: true }).last().press("Enter");
      else await press(page, "Escape");
      await settle();
      expect(await page.getByRole("dialog").count(), opener).toBe(0);
      expect(await focused(page), opener).toContain(on);
      await press(page, "q");
      if (isMenu && on === opener)
        expect(await focused(page)).toContain(on); // In a menu, a letter selects an item.
      else expect(await page.locator(".search-field:focus").inputValue(), opener).toBe("q");
    }
  }
});
