import { memo } from "react";
import type { EmptyItems, ItemRow, ItemsPane } from "../../core/catalog/itemsView";
import { Amount, Button, IconButton } from "../controls/controls";
import { Icon } from "../controls/icons";
import { optionID, useScrollToSelected } from "../controls/lists";
import { FilterMenu } from "../panel/filterMenu";
import { returnToSearch } from "../panel/returnToSearch";
import { send } from "../panel/send";
import { ItemPhoto } from "./itemPhoto";

export function ItemsList({ items }: { readonly items: ItemsPane }) {
  const { header, category, categoryOptions, assembly, assemblyOptions, rows, empty, footer } = items;
  const list = useScrollToSelected(rows);
  return (
    <section className="items-list line-beside">
      <header>
        <span className="section-label">{header}</span>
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
      </header>
      <div className="items-found scroller" tabIndex={-1}>
        {empty ? (
          <NoItems empty={empty} />
        ) : (
          <div ref={list} role="listbox" aria-label="Items">
            {rows.map(row => (
              <Row key={row.id} {...row} photoVersion={items.photoVersion} />
            ))}
          </div>
        )}
      </div>
      <footer className="caption line-above">
        {footer}
        <IconButton
          symbol="arrow.clockwise"
          size={14}
          title="Sync catalog · Ctrl+Shift+R"
          disabled={items.syncDisabled}
          onClick={sync}
        />
      </footer>
    </section>
  );
}

/** Takes the record's fields one by one, so that a pushed copy of the same row isn't drawn again. */
const Row = memo(function Row(row: ItemRow & Pick<ItemsPane, "photoVersion">) {
  const { id, composite, sku, photoSKU, photoVersion, name, inactive, price, type, selected, accessibility } = row;
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the focus stays in the search field, whose arrow keys move through the list
    <div
      id={optionID(id)}
      className="row item-row"
      role="option"
      tabIndex={-1}
      aria-selected={selected}
      aria-label={accessibility}
      title={`${sku}\n${name}`}
      onClick={() => {
        send("selectItem", id);
        returnToSearch();
      }}
    >
      <ItemPhoto sku={photoSKU} size={46} version={photoVersion} composite={composite} />
      <strong>{sku}</strong>
      <span className="figure">
        <Amount text={price} />
      </span>
      <span className="item-name caption">
        {inactive ? <span className="warning">Inactive</span> : composite && <span>{type}</span>}
        {name.length > 72 ? withoutMiddle(name) : name}
      </span>
    </div>
  );
});

/** Names end in what tells them apart. */
function withoutMiddle(name: string): string {
  return name.replace(/^(.{0,44}) .+? (.{0,22})$/u, "$1 … $2");
}

function NoItems({ empty: { symbol, title, message, showSync, showAllItems } }: { readonly empty: EmptyItems }) {
  return (
    <div className="empty">
      <Icon name={symbol} size={36} />
      <h2>{title}</h2>
      {message && <p>{message}</p>}
      <div className="button-row">
        {showAllItems && <Button onClick={showAll}>Show all items</Button>}
        {showSync && <Button onClick={sync}>Sync catalog</Button>}
      </div>
    </div>
  );
}

/** The button goes with the empty list, and would take the focus with it. */
function showAll(): void {
  send("showAllItems");
  returnToSearch();
}

/** Its buttons aren't available for as long as it takes, and one types on. */
function sync(): void {
  send("syncCatalog");
  returnToSearch();
}
