import { memo } from "react";
import type { EmptyItems, ItemRow, ItemsPane } from "../../core/catalog/itemsView";
import { Amount, Button } from "../controls/controls";
import { FilterMenu } from "../panel/filterMenu";
import { NothingFound, Result, ResultList, syncActiveMode } from "../panel/results";
import { send } from "../panel/send";
import { ItemPhoto } from "./itemPhoto";

export function ItemsList({ items }: { readonly items: ItemsPane }) {
  const { category, categoryOptions, assembly, assemblyOptions, rows, empty } = items;
  const filters = (
    <>
      <FilterMenu
        title="Category"
        width={115}
        value={category}
        options={categoryOptions}
        onChange={value => send("setCatalogCategory", value)}
      />
      <FilterMenu
        title="Assembly"
        width={160}
        value={assembly}
        options={assemblyOptions}
        onChange={value => send("setCatalogAssembly", value)}
      />
    </>
  );
  return (
    <ResultList class="items-list" label="Items" results={items} filters={filters} syncTitle="Sync catalog">
      {empty ? (
        <NoItems empty={empty} />
      ) : (
        rows.map(row => <Row key={row.id} {...row} photoVersion={items.photoVersion} />)
      )}
    </ResultList>
  );
}

const Row = memo(function Row(row: ItemRow & Pick<ItemsPane, "photoVersion">) {
  const { id, composite, sku, photoSKU, photoVersion, name, quantity, inactive, price, type } = row;
  const end = name.lastIndexOf(" · ") + 1 || name.length;
  return (
    <Result row={row} class="item-row" title={`${sku}\n${name}`} onSelect={() => send("selectItem", id)}>
      <ItemPhoto sku={photoSKU} size={46} version={photoVersion} composite={composite} />
      <strong>
        <span>{sku}</span>
        {quantity && (
          <span className="badge" title="In the quote">
            {quantity}
          </span>
        )}
      </strong>
      <span className="figure">
        <Amount text={price} />
      </span>
      <span className="item-name caption">
        <span>{name.slice(0, end)}</span>
        <span>{name.slice(end)}</span>
        {inactive ? <span className="warning">Inactive</span> : composite && <span>{type}</span>}
      </span>
    </Result>
  );
});

function NoItems({ empty }: { readonly empty: EmptyItems }) {
  return (
    <NothingFound empty={empty}>
      {empty.showSync && <Button onClick={syncActiveMode}>Sync catalog</Button>}
    </NothingFound>
  );
}
