import { Helvetica } from "../pdf/helvetica";
import { PdfFile } from "../pdf/pdfFile";
import { canWrite, writableName } from "../pdf/pdfText";
import { Decimal } from "../values/decimal";
import { joinPresent, splitWhitespace } from "../values/text";
import { Deductible } from "./deductible";
import { deducted, earlierOf, type PackagePlan, type PlannedQuote, planTotals } from "./packagePlan";
import { packagePrice } from "./packagePrice";
import { quoteNumber } from "./packageTerms";
import { addPages, LEFT, type PageBlock, type PageLine, pagesOf, paragraph, RIGHT, type Style } from "./summaryPages";

/** Contents of the package's first page: what is due for each quote, and how to pay. */
export interface PackageSummary {
  /** Name of the seller. */
  readonly company: string;
  readonly customer: string;
  readonly date: string;
  readonly plan: PackagePlan;
  /** Number of pages of each quote's PDF. The PDFs follow the summary in the plan's order. */
  readonly pageCounts: readonly number[];
  /** Address of the payment page. Null without a payment link. */
  readonly link: string | null;
}

/** Right edges of the columns in points. The first column has none, because its quote numbers are left-aligned. */
const EDGES = [168, 276, 370, 462, RIGHT];
const NUMBER_WIDTH = 88;
const INDENT = 12;

const GREY = 0.4;
const TITLE: Style = { font: { weight: 700, size: 22 } };
const CUSTOMER: Style = { font: { weight: 400, size: 12 } };
const DUE: Style = { font: { weight: 700, size: 12 } };
const STRONG: Style = { font: { weight: 700, size: 11 } };
const PLAIN: Style = { font: { weight: 400, size: 11 } };
const FAINT: Style = { ...PLAIN, grey: GREY };
const COLUMN_TITLE: Style = { font: { weight: 700, size: 9.5 }, grey: GREY };
const SMALL: Style = { font: { weight: 400, size: 9 }, grey: GREY };

const RULE: PageLine = { gap: 8, texts: [] };
const COLUMN_TITLES: readonly PageLine[] = [
  row(34, ["Quote", "Page", "Quote total", "Billed earlier", "Deducted", "Due now"], COLUMN_TITLE),
  RULE,
];
const CONTINUED = paragraph(0, "Quote package, continued", STRONG);

export function packageSummaryPdf(about: PackageSummary): Uint8Array {
  const summary = writable(about);
  // Page numbers don't change the layout, so a first pass shows how many pages the summary has.
  const { length } = pagesOf(summaryBlocks(summary, 0));
  const file = new PdfFile("Quote package");
  addPages(file, pagesOf(summaryBlocks(summary, length)));
  return file.bytes();
}

/**
 * Removes characters that the PDF's fonts lack. Document numbers with such characters are left out, so that none is
 * shortened.
 */
function writable(summary: PackageSummary): PackageSummary {
  const numbered = <Row extends { readonly number: string }>(row: Row) => {
    const number = splitWhitespace(row.number).join(" ");
    return { ...row, number: canWrite(number) ? number : "" };
  };
  const { company, customer, plan } = summary;
  const { quotes, deductions } = plan;
  return {
    ...summary,
    company: writableName(company),
    customer: writableName(customer),
    plan: { ...plan, quotes: quotes.map(numbered), deductions: deductions.map(numbered) },
  };
}

/** File name for the package's PDF: "Quote package Ann Smith 2026-12-03.pdf". Replaces characters that Windows forbids. */
export function packageFileName(customer: string, date: string): string {
  const name = joinPresent(["Quote package", customer, date], " ");
  return `${name.replace(/[/\\:*?"<>|\p{Cc}\u2028\u2029]/gu, "-")}.pdf`;
}

function summaryBlocks(summary: PackageSummary, length: number): readonly PageBlock[] {
  const { plan, pageCounts, link } = summary;
  const pagesBefore = (place: number) => pageCounts.slice(0, place).reduce((sum, count) => sum + count, length);
  return [
    { lines: [...heading(summary), ...COLUMN_TITLES], continued: [] },
    ...plan.quotes.flatMap((quote, place) => quoteBlocks(plan, quote, pagesBefore(place) + 1)),
    { lines: [...totals(plan), ...payment(link), ...note(plan)], continued: CONTINUED },
  ];
}

function heading({ company, customer, date }: PackageSummary): readonly PageLine[] {
  return [
    ...paragraph(0, company, STRONG),
    ...paragraph(30, "Quote package", TITLE),
    ...paragraph(24, `Prepared for ${customer || "the customer"}`, CUSTOMER),
    ...paragraph(16, date, FAINT),
  ];
}

/**
 * Table rows for one quote, in blocks that aren't split between pages. The first block has the amounts and the first
 * deduction.
 */
function quoteBlocks(plan: PackagePlan, quote: PlannedQuote, page: number): readonly PageBlock[] {
  const { estimateID, total, charge } = quote;
  const { price, less } = money(plan);
  const number = quoteNumber(quote);
  const [earlier, taken] = [earlierOf(plan, quote), deducted(plan, estimateID)];
  const figures = [`${page}`, price(total), less(earlier), less(taken), price(charge)];
  const isWide = Helvetica.measure(number, PLAIN.font) > NUMBER_WIDTH;
  const lines = isWide
    ? [...paragraph(20, number, PLAIN), row(14, ["", ...figures], PLAIN, STRONG)]
    : [row(20, [number, ...figures], PLAIN, STRONG)];
  const [first = [], ...others] = plan.deductions
    .filter(deduction => deduction.estimateID === estimateID)
    .map(deduction => paragraph(14, `${Deductible.less(deduction)}: ${price(deduction.amount)}`, SMALL, LEFT + INDENT));
  const titles = [...CONTINUED, ...COLUMN_TITLES];
  const again = paragraph(20, `${number}, continued`, PLAIN);
  return [
    { lines: [...lines, ...first], continued: titles },
    ...others.map(lines => ({ lines, continued: [...titles, ...again] })),
  ];
}

function totals(plan: PackagePlan): readonly PageLine[] {
  const { price, less } = money(plan);
  const { total, earlier, deposits, credits, dueNow } = planTotals(plan);
  const balance = total.minus(Decimal.sum([earlier, deposits, credits, dueNow]));
  const rows = [
    { label: "Quotes total", amount: price(total) },
    { label: "Billed earlier", amount: less(earlier) },
    { label: "Deposits already paid", amount: less(deposits) },
    { label: "Customer credits", amount: less(credits) },
    { label: "Due now", amount: price(dueNow), style: DUE },
    { label: "Balance after this payment", amount: balance.gt(Decimal.zero) ? price(balance) : "" },
  ];
  const lines = rows
    .filter(({ amount }) => amount !== "")
    .map(({ label, amount, style = FAINT }) => row(18, ["", "", "", label, "", amount], style));
  return [{ ...RULE, gap: 14 }, ...lines];
}

function payment(link: string | null): readonly PageLine[] {
  if (!link) return [];
  const address = paragraph(15, link, PLAIN).map(line => ({ ...line, address: link }));
  return [...paragraph(32, "Pay online with Square:", STRONG), ...address];
}

function note(plan: PackagePlan): readonly PageLine[] {
  const { deposits, credits } = planTotals(plan);
  const [hasDeposits, hasCredits] = [deposits.gt(Decimal.zero), credits.gt(Decimal.zero)];
  const taken = hasDeposits ? `Deposits already paid${hasCredits ? " and credits" : ""}` : hasCredits && "Credits";
  const sentences = [
    "Each quote follows in full on the pages listed.",
    taken
      ? `${taken} are deducted from the quote shown, so one payment covers the amounts due now.`
      : "One payment covers the amounts due now.",
    hasCredits ? "Credits taken off here are applied to the final invoice." : "",
  ];
  return paragraph(28, joinPresent(sentences, " "), SMALL);
}

/** Functions that format amounts in the package's currency. `less` formats a deducted amount, such as "-$50.00". */
function money({ currency }: PackagePlan) {
  const price = (amount: Decimal) => packagePrice(amount, currency);
  return { price, less: (amount: Decimal) => (amount.gt(Decimal.zero) ? `-${price(amount)}` : "") };
}

/** Table row with a text for each column. `last` is the style of the last column. */
function row(gap: number, columns: readonly string[], style: Style, last = style): PageLine {
  const texts = columns.map((text, column) => {
    const edge = EDGES[column - 1];
    return { ...(edge === RIGHT ? last : style), text, x: edge ?? LEFT, isRightAligned: edge !== undefined };
  });
  return { gap, texts: texts.filter(({ text }) => text !== "") };
}
