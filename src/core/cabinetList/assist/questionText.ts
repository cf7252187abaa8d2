import { theOnly } from "../../values/lists";
import type { ListLine } from "../matchCabinetList";
import type { CabinetListReview } from "../review/listReview";
import { ReviewRow } from "../review/reviewRow";
import { lineText } from "./lineText";
import { nextItems } from "./proposals";

/** Label of a row in the question to the AI and in its answer, such as "L1". */
export function lineLabel(place: number): string {
  return `L${place + 1}`;
}

/** Text of the question to the AI. Prices and contact details are removed from the customer's lines. */
export function questionText(review: CabinetListReview, asked: readonly number[]): string {
  const { rows, match, assembled } = review;
  const matched = new Set(rows.flatMap(row => (ReviewRow.isIncluded(row) && ReviewRow.choice(row)?.sku) || []));
  return [
    `Product line: ${match.productLine ?? "not chosen; the catalog has several"}`,
    `Assembly: ${assembled ? "assembled" : "RTA"}`,
    `Lines already matched: ${[...matched].join(", ") || "none"}`,
    "",
    "# Lines to match",
    ...asked.flatMap((_, place) => lineEntry(review, asked, place)),
  ].join("\n");
}

function lineEntry(review: CabinetListReview, asked: readonly number[], place: number): readonly string[] {
  const index = asked[place] ?? -1;
  const line = review.rows[index]?.line;
  if (!line) return [];
  return [
    `${lineLabel(place)} (line ${line.row}): ${lineText(line.text)}`,
    `Tessan's rules: ${rulesReading(line)}`,
    ...nextLine(review, asked, index),
  ];
}

function rulesReading(line: ListLine): string {
  const skus = line.candidates.map(({ sku }) => sku).join(", ");
  const nearest = skus && `; nearest: ${skus}`;
  const note = rulesNote(line);
  return `${line.status === "unmatched" ? `not found${nearest}` : `several fit: ${skus}`}${note && `. ${note}`}`;
}

/** Note from the app's rules about a line, without warnings about its quantity, which the AI isn't asked about. */
function rulesNote({ note, quantityDoubt }: ListLine): string {
  const isDoubted = quantityDoubt !== null && note?.startsWith(quantityDoubt);
  return lineText((isDoubted ? note?.slice(quantityDoubt.length) : note) ?? "");
}

function nextLine(review: CabinetListReview, asked: readonly number[], index: number): readonly string[] {
  const next = nextItems(review, index);
  if (!next) return [];
  const place = asked.indexOf(theOnly(next.places) ?? -1);
  if (place >= 0) return [`Next line: ${lineLabel(place)}`];
  // The whole pasted row isn't sent, as a table may have a column of prices.
  const texts = new Set(next.places.map(item => lineText(review.rows[item]?.line.text ?? "")));
  return [`Next line (line ${next.row}): ${[...texts].join(", ")}`];
}
