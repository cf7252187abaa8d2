import { readFileSync } from "node:fs";
import type { Page } from "playwright-core";
import type { AppModel } from "../../app/appModel";
import { plainText } from "../../core/quote/quoteText";
import { readPictureQuote } from "../../core/quotePicture/quoteChunk";
import { seen } from "../computer/seen";
import { LARGE_TEXT, NORMAL, type PageShot, type Shot, SMALLEST } from "../shot";
import { paste } from "../states/importStates";
import { kitchen, shown } from "../states/quoteStates";

const PICTURE = readPictureQuote(readFileSync(new URL("../../core/quotePicture/version1.png", import.meta.url)));
const LONG_NAME = "Abernathy-Featherstonehaugh Custom Kitchens, Baths and Fine Millwork of Greater Columbus";
const REFUSAL =
  "This quote uses CAD, but the selected organization uses USD. Choose a matching organization before importing.";
const UNKNOWN = `Quote for Olivia Nguyen
Location: Dayton Outlet

2 × B30_WS — 30″ White Shaker Base Cabinet @ $175.00 = $350.00

Subtotal: $350.00
Tax (Ohio Sales Tax, 7.25%): $25.38
Total: $375.38`;

interface Act extends Pick<PageShot, "prepare"> {
  readonly act?: (app: AppModel) => void;
  readonly look?: object;
}

function sheet(name: string, viewport: PageShot["viewport"], { act, prepare, look }: Act = {}): Shot {
  return {
    ...{ name: `import-${name}`, viewport },
    answer: request => (request.startsWith("importQuote") ? REFUSAL : null),
    async state() {
      const at = await kitchen();
      await paste(at.app, "import", plainText(at.quote.draft, "USD"));
      act?.(at.app);
      return { ...shown(at), ...look };
    },
    async prepare(page) {
      await page.getByRole("dialog").waitFor();
      await prepare?.(page);
    },
  };
}

async function refused(page: Page) {
  await page.getByRole("button", { name: "Import and replace" }).click();
  await seen(page, REFUSAL).waitFor();
}

function holdPicture({ pasting }: AppModel): void {
  const sheet = { ...PICTURE.sheet, prospectName: LONG_NAME, project: "Lake house, kitchen and butler's pantry" };
  pasting.hold({ ...PICTURE, sheet });
}

async function unmatched() {
  const at = await kitchen("Ann");
  at.quote.importing.importQuoteText(UNKNOWN);
  at.app.toast.clear();
  return shown(at);
}

export const SHOTS: readonly Shot[] = [
  sheet("text", NORMAL),
  sheet("picture", NORMAL, { act: holdPicture }),
  sheet("refused-small", SMALLEST, { prepare: refused }),
  sheet("large-text-small", SMALLEST, { act: holdPicture, prepare: refused, look: LARGE_TEXT }),
  { name: "import-unmatched", state: unmatched, viewport: NORMAL },
];
