import { skuProductLine } from "../../catalog/sku";
import { asciiFold } from "../../language/asciiFold";
import { majority, theOnly } from "../../values/lists";
import { normalize } from "../../values/text";
import { windowsAt } from "../text/tokens";
import { assemblyWishes } from "./assemblyWish";
import type { FullEntry, ListCatalog } from "./listCatalog";

export interface MatchOptions {
  /** The one that the person chose. */
  readonly productLine?: string | null;
  /** Those of the quote that the list goes into. With a chosen line they still tell which colour its uppers have. */
  readonly quoteSKUs?: readonly string[];
}

/** What holds for a whole list. */
export interface ListDefaults {
  /** The list asks for assembled cabinets, not RTA ones. */
  readonly assembled: boolean;
  /** It asks for some assembled and for others flat, and gets all alike. */
  readonly asksForBoth: boolean;
  /** Product line used to read the list. Null if nobody knows which. */
  readonly productLine: string | null;
  /** They show which color a row without one has, as uppers may differ from lowers: the list's own SKUs, or the quote's. */
  readonly quoteSKUs: readonly string[];
}

/** Decided before any of a list's parts is read. `tokens` are those of all. */
export function listDefaults(
  text: string,
  tokens: readonly string[],
  catalog: ListCatalog,
  { productLine, quoteSKUs = [] }: MatchOptions,
): ListDefaults {
  const { lines } = catalog;
  const wishes = assemblyWishes(asciiFold(text));
  const named = fullSKUs(tokens, catalog);
  const chosen = lines.find(line => line === productLine) ?? null;
  const own = chosen ? [] : named.flatMap(({ group }) => (group.line ? group.item.sku : []));
  return {
    assembled: commonest(wishes) ?? assembledBySKUs(named, tokens, catalog) ?? false,
    asksForBoth: new Set(wishes).size > 1,
    // The person's choice; else the line of most of the list's SKUs, or of the quote's; else the catalog's only one.
    productLine: chosen ?? quotedLine(own, catalog) ?? quotedLine(quoteSKUs, catalog) ?? theOnly(lines),
    quoteSKUs: own.length > 0 ? own : quoteSKUs,
  };
}

/** The one of most of these SKUs. */
export function quotedLine(quoteSKUs: readonly string[], { lines }: ListCatalog): string | null {
  return commonest(quoteSKUs.map(skuProductLine).filter(line => lines.includes(line)));
}

/** The product line whose items have the color in their names. Where no names have one, its letters may begin like it: "GS". */
export function lineIn(color: string, { lines, names }: ListCatalog): string | null {
  const items = names.result.byWord.get(color.replace("grey", "gray")) ?? [];
  const named = new Set(items.flatMap(({ group }) => group.line || []));
  // Another color could begin like the others.
  const [letter] = /^(?:white|gr[ae]y|navy(?: blue)?|espresso)$/.test(color) ? color.toUpperCase() : "";
  return theOnly([...named]) ?? theOnly(lines.filter(line => line.charAt(0) === letter));
}

/** A SKU that stands for both versions has a vote for each. */
function assembledBySKUs(named: readonly FullEntry[], tokens: readonly string[], catalog: ListCatalog): boolean | null {
  const versions = named.filter(({ group }) => group.line !== "");
  const marked = tokens.filter(token => isMarkedCore(token, catalog));
  return commonest([...versions.map(({ assembled }) => assembled), ...marked.map(() => true)]);
}

/** "b15x": a core with the assembled mark, but without a product line. */
function isMarkedCore(token: string, { byFull, byCore }: ListCatalog): boolean {
  const key = normalize(token);
  return key.endsWith("x") && !byFull.has(key) && byCore.has(key.slice(0, -1));
}

/** What the SKUs that were written with their product line stand for. */
function fullSKUs(tokens: readonly string[], { byFull }: ListCatalog): readonly FullEntry[] {
  const skuOf = (window: readonly string[]) => byFull.get(normalize(window.join("")));
  return tokens.flatMap((_, start) => windowsAt(tokens, start).map(skuOf).find(Boolean) ?? []);
}

function commonest<Key>(keys: readonly Key[]): Key | null {
  return majority(keys.map(key => [key, 1]));
}
