/*
 * Asks for the trim of one design and turns the answer into a `DesignTrim`. The design ID and the
 * requested kinds are checked before `client.send`, so a request that can't succeed throws a
 * `TessanError` without being sent. An answer that `decodeDesignTrim` can't read becomes a
 * `PlandrelError`, so callers never get null.
 */
import type { QueryItem } from "../http/query";
import type { PlandrelClient } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { TessanError } from "../values/errors";
import { characterCount, trim } from "../values/text";
import { type DesignTrim, decodeDesignTrim } from "./designTrim";
import { TRIM_ROLES, type TrimRole } from "./trimRole";

const ROUTE = { method: "GET", path: "/api/tessan/trim", scope: "trim", timeout: 30_000 } as const;
const LONGEST_DESIGN_ID = 100;
const UNREADABLE = "The Plandrel returned trim Tessan could not read. Try again, or use the estimate.";

export interface TrimRequest {
  readonly designID: string;
  /** True to request toe kick. Needs no SKU, because the design determines the toe kick. */
  readonly toeKick: boolean;
  /** SKU of each requested molding. */
  readonly profiles: { readonly [Role in Exclude<TrimRole, "toe-kick">]?: string };
}

/** Requests the trim for the floor plan of a design in the cloud. The design isn't changed. */
export async function plandrelTrim(
  client: PlandrelClient,
  request: TrimRequest,
  signal: AbortSignal,
): Promise<DesignTrim> {
  const { designID } = request;
  if (!canBeAsked(designID)) throw TessanError.message("This quote's design can't be asked for its trim.");
  const kinds = askedKinds(request);
  if (kinds.length === 0) throw TessanError.message("Choose toe kick or a molding first.");
  const answer = await client.send({ ...ROUTE, query: [["design", designID], ...kinds] }, signal);
  const counts = decodeDesignTrim(answer, designID);
  if (!counts) throw new PlandrelError("unavailable", UNREADABLE);
  return counts;
}

function canBeAsked(designID: string): boolean {
  // The pattern has to match the whole ID, so an empty one, or one with a line break or another
  // control character, is refused.
  return /^\P{Cc}+$/u.test(designID) && characterCount(designID) <= LONGEST_DESIGN_ID;
}

function askedKinds({ toeKick, profiles }: TrimRequest): readonly QueryItem[] {
  const said = (role: TrimRole) => (role === "toe-kick" ? (toeKick ? "1" : "") : trim(profiles[role] ?? ""));
  // Blank values are dropped here, so the query names just the requested kinds. With `toeKick`
  // true and a crown of " ", the result is one pair, `["toe-kick", "1"]`, and an empty result
  // means that nothing was chosen.
  return TRIM_ROLES.map(role => [role, said(role)] as const).filter(([, value]) => value !== "");
}
