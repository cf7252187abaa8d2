import type { Page } from "playwright-core";
import { plainText } from "../../core/quote/quoteText";
import { askForImport } from "../pages/importStates";
import { composing } from "../pages/panelStates";
import { kitchen, shown } from "../pages/quoteStates";
import { LARGE_TEXT, NORMAL, type PageShot, type Shot, SMALLEST } from "../shot";

const SUMMARY =
  "Quote QT-000123 for Abernathy-Featherstonehaugh Custom Kitchens, Baths and Fine… · Lake house, kitchen and butler's pantry · 24 lines · $11,172.50";
const REFUSAL =
  "This quote uses CAD, but the selected organization uses USD. Choose a matching organization before importing.";
const UNKNOWN = `Quote for Olivia Nguyen
Location: Dayton Outlet

2 × B30_WS — 30″ White Shaker Base Cabinet @ $175.00 = $350.00

Subtotal: $350.00
Tax (Ohio Sales Tax, 7.25%): $25.38
Total: $375.38`;

const ANSWERS: Record<string, () => unknown> = {
  readClipboard: async () => plainText((await kitchen()).quote.draft, "USD"),
  chooseQuotePicture: () => ({ quote: {}, summary: SUMMARY }),
  importQuoteText: () => REFUSAL,
  importQuotePicture: () => REFUSAL,
};

function sheet(name: string, viewport: PageShot["viewport"], buttons: readonly string[], look = {}): Shot {
  const state = { ...composing(), ...look };
  async function prepare(page: Page) {
    await askForImport(page, state);
    const dialog = page.getByRole("dialog");
    for (const button of buttons) {
      await dialog.getByRole("button", { name: button }).click();
      await dialog.getByText(button === "Choose picture…" ? SUMMARY : REFUSAL).waitFor();
    }
  }
  return { name: `import-${name}`, state, viewport, prepare, answer: request => ANSWERS[request]?.() ?? null };
}

async function unmatched() {
  const at = await kitchen("Ann");
  at.quote.importing.importQuoteText(UNKNOWN);
  at.app.toast.clear();
  return shown(at);
}

export const SHOTS: readonly Shot[] = [
  sheet("text", NORMAL, []),
  sheet("picture", NORMAL, ["Choose picture…"]),
  sheet("refused-small", SMALLEST, ["Import and replace"]),
  sheet("large-text-small", SMALLEST, ["Choose picture…", "Import and replace"], LARGE_TEXT),
  { name: "import-unmatched", state: unmatched, viewport: NORMAL },
];
