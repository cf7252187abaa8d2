import type { CabinetListReview } from "../review/listReview";
import { askedRows } from "./askedRows";
import type { ListAnswer } from "./listAnswer";

/** Sample answer for the demo, which never contacts the AI. Suggests the first candidate of each row. */
export function demoListAnswer(review: CabinetListReview): ListAnswer {
  return new Map(
    askedRows(review).map(index => {
      const item = review.rows[index]?.line.candidates[0] ?? null;
      const note = `The demo: ${item ? "This is the first item that the rules found." : "The rules found no item."}`;
      return [index, { item, note, pieces: [], rest: null }];
    }),
  );
}
