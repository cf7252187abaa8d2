import { checkCancellation } from "../http/http";
import { forEachInSteps, type Steps } from "../http/steps";
import { isCancellation, TessanError } from "../values/errors";
import { objectValue } from "../values/json";
import { withID } from "../values/lists";
import { isID } from "../zoho/identifiers";
import { type Changes, type PagedList, type Reading, readChanges, readPages } from "../zoho/pagedList";
import type { RequestHandoff, Urgency } from "../zoho/requestGate";
import { refreshProblem } from "../zoho/zohoLimits";
import type { ZohoSource } from "../zoho/zohoSource";
import { type InventoryItem, type ItemComponent, itemIsActive } from "./inventoryItem";
import { keepingCatalogFields } from "./itemMerging";
import { inventoryItem, stockValues } from "./itemReader";

const LISTS = {
  regular: { path: "items", rows: "items", record: "item", name: "item" },
  composite: { path: "compositeitems", rows: "composite_items", record: "composite_item", name: "composite" },
} as const;

export interface DetailOptions {
  /** False to read a kit without its parts. */
  readonly components?: boolean;
  readonly urgency?: Urgency | undefined;
  readonly quoteStock?: boolean | undefined;
  /** Allows cancelling the item's request before it is sent. Doesn't affect the requests for a kit's parts. */
  readonly handoff?: RequestHandoff | undefined;
  /**
   * Returns the data of one part of a kit. Usually calls `read` to request it from Zoho, but can wait first or return
   * known data.
   */
  readonly component?: (member: InventoryItem, read: ReadMember) => Promise<InventoryItem>;
}

export type ReadMember = (handoff?: RequestHandoff) => Promise<InventoryItem>;

export interface CompositeListing {
  readonly includesComposite: boolean;
  /**
   * True if Zoho's list of all items marks the composite ones, such as kits. Zoho's list of only composite items is
   * then read less often.
   */
  readonly marksComposite?: boolean | undefined;
}

/**
 * Downloads all active items. `items` merges Zoho's lists of regular and composite items in small steps, so that the
 * app doesn't freeze.
 */
export async function readCatalog(
  source: ZohoSource,
  includeComposite: boolean,
  reading?: Reading<InventoryItem>,
): Promise<CompositeListing & { readonly items: Steps<InventoryItem[]> }> {
  const listed = await readPages(items(source, "regular"), reading);
  const regular = listed.filter(({ kind }) => kind === "regular");
  if (!includeComposite) return { items: merging(regular, []), includesComposite: false };
  const composite = await readPages(items(source, "composite"));
  const marked = new Set(listed.filter(({ kind }) => kind === "composite").map(({ id }) => id));
  const marksComposite = composite.every(({ id }) => marked.has(id));
  return { items: merging(listed, composite), includesComposite: true, marksComposite };
}

/**
 * Reads items that changed after `since`, including deactivated ones. Null if there are so many that the whole catalog
 * should be read.
 */
export async function readChangedItems(
  source: ZohoSource,
  { includesComposite, marksComposite }: CompositeListing,
  since: number,
  isKnown: (item: InventoryItem) => boolean,
): Promise<Changes<InventoryItem> | null> {
  const isOther = (item: InventoryItem) => item.kind === "composite" || isKnown(item);
  const regular = await readChanges(items(source, "regular"), since, isOther);
  if (!regular) return null;
  const mayHaveNews = includesComposite && (!marksComposite || regular.rows.some(({ kind }) => kind === "composite"));
  const composite = mayHaveNews ? await readChanges(items(source, "composite"), since, isKnown) : { rows: [] };
  if (!composite) return null;
  const others = regular.rows.filter(
    item => (includesComposite || item.kind === "regular") && !withID(composite.rows, item.id),
  );
  return { ...regular, rows: [...others, ...composite.rows] };
}

/** Merges two lists, and leaves out inactive items. If both contain the same ID, the composite item is used. */
export function* merging(
  regular: readonly InventoryItem[],
  composite: readonly InventoryItem[],
): Steps<InventoryItem[]> {
  const left = new Map(composite.map(item => [item.id, item]));
  const active: InventoryItem[] = [];
  const add = (item: InventoryItem) => {
    if (itemIsActive(item)) active.push(item);
  };
  yield* forEachInSteps(regular, item => {
    add(left.get(item.id) ?? item);
    left.delete(item.id);
  });
  yield* forEachInSteps(left.values(), add);
  return active;
}

function items(
  { client, organizationID, signal, now, rest }: ZohoSource,
  kind: InventoryItem["kind"],
): PagedList<InventoryItem> {
  const { path, rows: key, name } = LISTS[kind];
  return {
    signal,
    rest,
    page: query => client.request(path, { organizationID, signal, urgency: "list", query }),
    key,
    whole: [
      ["filter_by", "Status.Active"],
      ["sort_column", "name"],
      ["sort_order", "A"],
    ],
    records(rows) {
      const readAt = now();
      return rows.map(row => inventoryItem(row, kind, readAt));
    },
    incomplete: `Zoho returned an incomplete ${name} catalog. The previous catalog was kept.`,
    unfinished:
      "Zoho pagination did not finish. The previous catalog was kept; contact support before trying another full sync.",
  };
}

/**
 * Reads an item from Zoho, and for a kit also the stock of its parts. If a part can't be read, its `stockError` has the
 * reason.
 */
export async function readDetail(
  source: ZohoSource,
  item: InventoryItem,
  options: DetailOptions = {},
): Promise<InventoryItem> {
  const { urgency, quoteStock, component = (_, read) => read() } = options;
  const detail = await itemDetail(source, item, options);
  if (!detail.components) return detail;

  const readMember = async (member: InventoryItem): Promise<InventoryItem | string> => {
    try {
      return await component(member, handoff =>
        itemDetail(source, { ...member, kind: "regular" }, { components: false, urgency, quoteStock, handoff }),
      );
    } catch (error) {
      if (isCancellation(error)) throw error;
      return refreshProblem(error);
    }
  };
  const members = new Map<string, InventoryItem | string>();
  const components: ItemComponent[] = [];
  for (const part of detail.components) {
    const { id, tracksInventory } = part.item;
    if (tracksInventory !== false && !members.has(id)) members.set(id, await readMember(part.item));
    checkCancellation(source.signal);
    components.push(tracksInventory === false ? part : withRead(part, members.get(id) ?? ""));
  }
  return { ...detail, components };
}

/** Updates a part with the response from Zoho. If the read failed, `read` is the error message. */
function withRead(part: ItemComponent, read: InventoryItem | string): ItemComponent {
  return typeof read === "string"
    ? { ...part, item: { ...part.item, stock: stockValues({}), locations: [] }, stockError: read }
    : { ...part, item: keepingCatalogFields(read, part.item), stockError: null };
}

async function itemDetail(
  { client, organizationID, signal, now }: ZohoSource,
  item: InventoryItem,
  { components = true, urgency, quoteStock, handoff }: DetailOptions,
): Promise<InventoryItem> {
  if (!isID(item.id)) throw TessanError.message("Invalid Zoho item ID.");
  const { path, record: key } = LISTS[item.kind];
  const options = { organizationID, signal, urgency, quoteStock, handoff };
  const answer = await client.request(`${path}/${item.id}`, options);
  const isBare = item.kind === "composite" && "composite_item_id" in answer;
  const record = objectValue(answer[key]) ?? (isBare ? answer : null);
  if (!record) throw TessanError.message("Zoho did not return this item's details.");
  const detail = inventoryItem(components ? record : { ...record, mapped_items: null }, item.kind, now(), true);
  if (detail.id !== item.id) {
    throw TessanError.message("Zoho returned a different item. This item's details were not replaced.");
  }
  return detail.catalogFields?.includes("comboType") ? detail : { ...detail, comboType: item.comboType };
}
