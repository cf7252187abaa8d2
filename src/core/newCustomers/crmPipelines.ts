/*
 * Loads the sales pipelines of Zoho CRM in two levels of requests: one for the layouts of the
 * Deals module, then one for the pipelines of each usable layout. Rows are checked while they are
 * turned into `CRMPipeline` objects, and one bad row fails the whole load. Callers therefore get a
 * complete, sorted list or an error, but not a list with gaps.
 */
import type { QueryItem } from "../http/query";
import { TessanError } from "../values/errors";
import { type JSONObject, JSONValue } from "../values/json";
import { localizedStandardCompare, trim } from "../values/text";
import { fieldID, fieldText } from "../zoho/fields";
import { RECONNECT_CRM } from "../zoho/reconnect";
import type { ZohoSource } from "../zoho/zohoSource";
import { crmRows } from "./crmAnswers";

const AGAIN = "Refresh pipelines and try again.";

/** Sales pipeline of Zoho CRM: the stages that a deal passes through. */
export interface CRMPipeline {
  readonly id: string;
  /** Value for the pipeline field of a deal. May differ from the displayed name. */
  readonly actualValue: string;
  readonly displayName: string;
  /** Deal layout in the CRM that contains the pipeline. */
  readonly layoutID: string;
  readonly layoutName: string;
}

/** Reads the pipelines of all active deal layouts, sorted by name. */
export async function crmPipelines(source: ZohoSource): Promise<readonly CRMPipeline[]> {
  const pipelines: CRMPipeline[] = [];
  const layouts = await crmSettings(source, "layouts", ["module", "Deals"]);
  // A layout that lacks `visible` or `status` is kept. Only an explicit false or "inactive" drops
  // it.
  for (const layout of layouts.filter(({ visible, status }) => visible !== false && status !== "inactive")) {
    pipelines.push(...(await pipelinesOf(source, layout)));
  }
  // The set merges equal IDs: "5", "5" and "6" give a size of 2 for 3 pipelines. IDs must be
  // unique across layouts, because `followPipelines` looks up the chosen pipeline by ID alone.
  if (new Set(pipelines.map(({ id }) => id)).size < pipelines.length) {
    throw TessanError.message(`Zoho CRM returned duplicate pipelines. ${AGAIN}`);
  }
  // The layout name is part of the sort key, so that pipelines with equal names in different
  // layouts keep a stable order.
  const title = ({ displayName, layoutName }: CRMPipeline) => `${displayName} · ${layoutName}`;
  return pipelines.sort((left, right) => localizedStandardCompare(title(left), title(right)));
}

async function pipelinesOf(source: ZohoSource, layout: JSONObject): Promise<readonly CRMPipeline[]> {
  const [id, name] = [fieldID(layout.id), JSONValue.string(layout.name)];
  if (!id || name === null) throw TessanError.message(`Zoho CRM returned an incomplete deal layout. ${AGAIN}`);
  return (await crmSettings(source, "pipeline", ["layout_id", id])).map(row => crmPipeline(row, id, name));
}

function crmPipeline(row: JSONObject, layoutID: string, layoutName: string): CRMPipeline {
  // A missing value becomes "", so that the blank check below covers it too.
  const [id, actualValue] = [fieldID(row.id), JSONValue.string(row.actual_value) ?? ""];
  if (!id || trim(actualValue) === "") {
    throw TessanError.message(`Zoho CRM returned an incomplete pipeline. ${AGAIN}`);
  }
  // `||` also replaces an empty display name, which `??` would let through.
  return { id, actualValue, displayName: fieldText(row.display_value) || actualValue, layoutID, layoutName };
}

async function crmSettings(
  source: ZohoSource,
  name: "layouts" | "pipeline",
  item: QueryItem,
): Promise<readonly JSONObject[]> {
  const { rows } = await crmRows(source, {
    path: `settings/${name}`,
    key: name,
    query: [item],
    denied: `Zoho CRM pipeline access was denied. ${RECONNECT_CRM}, and check your CRM layout permissions.`,
    next: "refreshing pipelines",
    failed: "Could not sync CRM pipelines",
    incomplete: "Incomplete settings response.",
  });
  return rows;
}
