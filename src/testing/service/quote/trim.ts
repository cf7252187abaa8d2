/*
 * Answers which trim has to be bought for a design, for the kinds of trim that the query names.
 * The design ID selects a floor plan, whose runs go through planTrimStock to become one line per
 * kind with its pieces and cuts. An unknown design or SKU is refused before anything is planned.
 */
import { planTrimStock, TRIM_PIECE_LENGTH, TRIM_WASTE_PERCENT } from "../../../core/trim/stockPlan";
import { type ByRole, TRIM_ROLES, type TrimRole } from "../../../core/trim/trimRole";
import type { JSONObject } from "../../../core/values/json";
import { type Answer, Refusal, type RouteRequest, type Routes } from "../routes";

export const TRIM = "GET /api/tessan/trim";

export const KITCHEN_DESIGN = { id: "k7Qe2", name: "Smith kitchen", cloud: true } as const;

interface FloorPlan {
  readonly name: string;
  readonly toeKickSKU: string;
  /** Lengths in inches, from corner to corner. */
  readonly runs: Partial<ByRole<readonly number[]>>;
  /** Notes for the user about each kind of trim. */
  readonly notes?: Partial<ByRole<string>>;
}

/** Floor plans of the designs that the user can open, by design ID. */
export class FloorPlans {
  readonly byID = new Map<string, FloorPlan>().set(KITCHEN_DESIGN.id, {
    name: KITCHEN_DESIGN.name,
    toeKickSKU: "TK8_WS",
    runs: { "toe-kick": [132, 78], crown: [135, 108, 12.75, 12.75], shoe: [132, 78, 24], scribe: [34.5, 30, 30] },
    notes: { crown: "Crown won't fit under the ceiling above the refrigerator, so it is left out there." },
  });
}

export const trimRoutes: Routes = {
  [TRIM]: { scope: "designs.read", answer: fittedTrim },
};

function fittedTrim({ zoho, query }: RouteRequest): Answer {
  const { design: id = "" } = query;
  const plan = zoho.of(FloorPlans).byID.get(id);
  if (!plan) return new Refusal(404, { error: "You can't open that design.", code: "not_found" });
  // A role is asked for by its mere presence in the query, even with an empty value.
  const asked = TRIM_ROLES.filter(role => query[role] !== undefined);
  // The toe-kick isn't looked up because its SKU comes from the floor plan, whatever the query has
  // for it.
  const unknown = asked.find(role => role !== "toe-kick" && !zoho.items.some(item => item.sku === query[role]));
  if (unknown) {
    return new Refusal(422, { error: `The Plandrel's catalog has no ${query[unknown]}.`, code: "unknown_profile" });
  }
  return {
    design: { id, name: plan.name },
    wastePercent: TRIM_WASTE_PERCENT,
    lines: asked.flatMap(role => linesOf(plan, role, role === "toe-kick" ? plan.toeKickSKU : (query[role] ?? ""))),
    notes: asked.flatMap(role => plan.notes?.[role] ?? []),
  };
}

function linesOf({ runs }: FloorPlan, role: TrimRole, sku: string): readonly JSONObject[] {
  const { installedLength, quantity, cuts } = planTrimStock((runs[role] ?? []).map(length => ({ length, count: 1 })));
  // A cut of 30 inches with a count of 2 becomes 30, 30, so the answer has one entry per piece.
  const each = cuts.flatMap(({ length, count }) => Array.from({ length: count }, () => length));
  const line = { role, sku, name: sku, stockLength: TRIM_PIECE_LENGTH, installedLength, quantity, cuts: each };
  // When no stock is needed there is no line, though fittedTrim still returns the note for that
  // kind.
  return quantity > 0 ? [line] : [];
}
