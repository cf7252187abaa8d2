import { Format } from "../../values/format";
import { joinPresent } from "../../values/text";
import type { CabinetListReview } from "../review/listReview";
import { proposedSplit, proposesJoin } from "./proposals";

/** Message for the user that sums up the AI's answer. `review` must already include that answer. */
export function listAnswerSummary(review: CabinetListReview, asked: readonly number[], by: string): string {
  const suggested = asked.filter(index => review.rows[index]?.answer?.item).length;
  const rewritten = asked.filter(index => proposedSplit(review, index) || proposesJoin(review, index)).length;
  const lines = Format.counted(asked.length, "line");
  return joinPresent(
    [
      suggested > 0 ? `${by} suggested items for ${suggested} of ${lines}. Check them before you add the list.` : "",
      rewritten > 0 ? `${Format.counted(rewritten, "line")} may have to be split or joined.` : "",
      suggested + rewritten === 0 ? `${by} found no item for ${lines}.` : "",
    ],
    " ",
  );
}
