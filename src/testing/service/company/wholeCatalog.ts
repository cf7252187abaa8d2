import { CatalogCategory } from "../../../core/catalog/catalogCategory";
import type { Fault } from "../faults";
import { ZohoRecords, zohoItem } from "../zoho/zoho";

/** SKUs of all cabinets, with and without assembly. */
export const ALL_SKUS = CatalogCategory.rows.flatMap(([sku]) =>
  CatalogCategory.isHiddenFromBrowsing(sku) ? [] : [sku, `${sku}x`],
);

export function wholeCatalog(): ZohoRecords {
  return new ZohoRecords(ALL_SKUS.map((sku, place) => zohoItem(`${place}`, sku, 9, { description: `For ${sku}` })));
}

/** Delays each response by a different time, up to 900 ms. */
export function unevenly(): Fault {
  let count = 0;
  return {
    get late() {
      count += 1;
      return (count * 397) % 900;
    },
  };
}
