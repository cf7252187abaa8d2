import type { Page } from "playwright-core";
import type { AppModel } from "../../app/appModel";
import { panelState } from "../../app/panel/panelState";
import type { DocumentKind } from "../../core/documents/documentKind";
import { seen } from "../computer/seen";
import { demoModel } from "../people/models";
import { INVOICE_SHEET, invoicePdf } from "../records/pdfs";
import { LARGE_TEXT, NORMAL, type PageShot, type Shot, SMALLEST } from "../shot";
import { BUILD, panelShowing } from "../states/panelStates";

const OPEN = { ...panelShowing(), pdf: INVOICE_SHEET };
const LONG_TITLE = { ...INVOICE_SHEET.target, title: "Retainer invoice RET-2026-000000000042-REVISED" };

const drawn = (page: Page) =>
  page.waitForFunction(() => {
    const canvas = document.querySelector("canvas");
    return canvas && canvas.width > 0 && canvas.width === canvas.clientWidth;
  });

function press(...keys: readonly string[]) {
  return async (page: Page) => {
    await drawn(page);
    for (const key of keys) await page.keyboard.press(key);
    await drawn(page);
  };
}

function sheet(name: string, more: Partial<PageShot> = {}): PageShot {
  return {
    name: `pdf-${name}`,
    state: OPEN,
    viewport: NORMAL,
    answer: async name =>
      name === "readPdf" ? { data: await invoicePdf(3) } : "Could not print. The printer is out of paper.",
    prepare: drawn,
    ...more,
  };
}

function demoWithPdf(kind: DocumentKind): AppModel {
  const app = demoModel();
  app.search.switchMode(kind);
  app.pdf.open();
  return app;
}

function demo(kind: DocumentKind, more: Partial<PageShot> = {}): PageShot {
  return {
    name: `pdf-demo-${kind}`,
    state: () => panelState(demoWithPdf(kind), ...BUILD),
    viewport: NORMAL,
    answer: () => demoWithPdf(kind).pdf.read(),
    prepare: drawn,
    ...more,
  };
}

export const SHOTS: readonly Shot[] = [
  demo("invoices"),
  demo("invoices", { name: "pdf-demo-small", viewport: SMALLEST }),
  demo("quotes", { name: "pdf-demo-whole", viewport: { width: 940, height: 1300 } }),
  sheet("fitted"),
  sheet("fitted-small", { viewport: SMALLEST }),
  sheet("long-title-small", { viewport: SMALLEST, state: { ...OPEN, pdf: { ...INVOICE_SHEET, target: LONG_TITLE } } }),
  sheet("large-text-small", { viewport: SMALLEST, state: { ...OPEN, ...LARGE_TEXT } }),
  sheet("zoomed", { prepare: press("Control+=", "Control+=", "ArrowDown") }),
  sheet("whole-pages", { prepare: press("Control+-", "Control+-", "Control+-", "Control+-", "Control+-") }),
  sheet("not-printed", {
    prepare: async page => {
      await press("Control+p")(page);
      await seen(page, "out of paper").waitFor();
    },
  }),
  sheet("on-its-way", {
    answer: () => new Promise(() => {}),
    prepare: page => seen(page, "Getting the PDF").waitFor(),
  }),
  sheet("failed", {
    answer: () => ({ error: "Could not open the PDF. Zoho Books didn't answer in time. Try again in a moment." }),
    prepare: page => page.getByRole("button", { name: "Try again" }).waitFor(),
  }),
];
