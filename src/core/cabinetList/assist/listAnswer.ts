import { chosen, withSKU } from "../../catalog/itemVersions";
import { TessanError } from "../../values/errors";
import { type JSONObject, JSONValue, objectArray } from "../../values/json";
import { theOnly } from "../../values/lists";
import { excerpt, trim } from "../../values/text";
import { answeredJSON } from "../pictures/pictureReading";
import type { CabinetListReview } from "../review/listReview";
import type { LineAnswer } from "../review/reviewRow";
import type { ListQuestion } from "./listQuestion";
import { nextItems } from "./proposals";
import { lineLabel } from "./questionText";

/** The AI's answers, keyed by row index. */
export type ListAnswer = ReadonlyMap<number, LineAnswer>;

const LONGEST_REASON = 200;

/** Parses the AI's answer. Rows that the AI skipped are missing from the result, and can be asked about again. */
export function readListAnswer(text: string, { review, rows }: ListQuestion, by: string): ListAnswer {
  const entries = objectArray(answeredJSON(text).answers) ?? [];
  const places = new Map(rows.map((index, place) => [lineLabel(place), index]));
  const answers = entries.flatMap(entry => {
    const index = places.get(written(entry.line));
    return index === undefined ? [] : [[index, lineAnswer(entry, index, review, by)] as const];
  });
  if (answers.length === 0) throw TessanError.message(`${by}'s answer couldn't be read. Try again.`);
  return new Map(answers);
}

function lineAnswer({ sku, reason, split, join }: JSONObject, index: number, review: CabinetListReview, by: string) {
  const found = theOnly(withSKU(written(sku), review.items)); // null for an unknown or ambiguous SKU
  const item = found && chosen(found, review.items);
  const pieces = Array.isArray(split) ? split.map(written).filter(piece => piece !== "") : [];
  const isGrounded = item !== null || written(sku) === "";
  return {
    item,
    note: isGrounded && written(reason) ? `${by}: ${excerpt(written(reason), LONGEST_REASON)}` : null,
    pieces: pieces.length > 1 ? pieces : [],
    rest: join === true ? (nextItems(review, index)?.text ?? null) : null,
  };
}

function written(value: unknown): string {
  return trim(JSONValue.string(value) ?? "");
}
