import { type ReactNode, useLayoutEffect, useRef } from "react";
import type { ComponentInventory, ItemDetail as ItemDetailState, ItemsPane } from "../../core/catalog/itemsView";
import { Button, classes, IconButton, Segmented, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";
import { ItemPhoto } from "./itemPhoto";
import { Metric } from "./metric";

const BASES = [
  { value: "physical", title: "Physical" },
  { value: "accounting", title: "Accounting" },
] as const;

export function ItemDetail({ items: { detail, photoVersion } }: { readonly items: ItemsPane }) {
  if (detail) return <Detail detail={detail} photoVersion={photoVersion} />;
  return (
    <div className="empty">
      <Icon name="shippingbox" size={36} />
      <p>Select an item to see its details</p>
    </div>
  );
}

function Detail({ detail, photoVersion }: { readonly detail: ItemDetailState; readonly photoVersion: number }) {
  const { id, name, sku, skuEmpty, components, locations } = detail;
  const column = useRef<HTMLElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another item is read from its top
  useLayoutEffect(() => {
    column.current?.scrollTo(0, 0);
  }, [id]);

  return (
    <article ref={column} className="item-detail scroller">
      <header className="item-head">
        <ItemPhoto
          sku={sku}
          size={132}
          version={photoVersion}
          composite={detail.composite}
          label={skuEmpty ? name : sku}
        />
        <p className="section-label">
          {detail.type} · {detail.category}
          {detail.inactive && <b className="warning"> · Inactive</b>}
        </p>
        <h2 className={classes("title", name.length > 90 && "long")}>{name}</h2>
        <p className="item-sku">
          <span className="selectable">{sku || "No SKU"}</span>
          <IconButton
            symbol="doc.on.doc"
            title="Copy SKU · Ctrl+Shift+C"
            disabled={skuEmpty}
            onClick={() => send("copySKU")}
          />
        </p>
        <IconButton
          symbol="arrow.up.right.square"
          title="Open in Zoho · Ctrl+Enter"
          disabled={detail.zohoDisabled}
          onClick={() => send("openSelectedInZoho")}
        />
      </header>

      <div className="metrics">
        <Metric label="Selling price" value={detail.price} caption={detail.priceCaption} />
        <Metric
          label={detail.availableLabel}
          value={detail.available}
          caption={detail.availableCaption}
          help={detail.availableHelp}
          isBeingRead={detail.refreshing}
          accent
        />
      </div>

      <div className="stock-basis">
        <Segmented
          label="Stock basis"
          width={210}
          value={detail.basis}
          options={BASES}
          onChange={basis => send("setStockBasis", basis)}
        />
        <span className="caption">All returned locations</span>
      </div>
      {detail.stockMessages.map(message => (
        <p key={message} className="caption">
          {message}
        </p>
      ))}

      {components && <Components components={components} />}

      <Section
        title="Invoice description"
        aside={
          <Button
            kind="plain"
            small
            title="Copy description · Enter"
            disabled={detail.descriptionEmpty}
            onClick={() => send("copyDescription")}
          >
            <Icon name="doc.on.doc" /> Copy
          </Button>
        }
      >
        <p className="item-description selectable">{detail.description}</p>
      </Section>

      {locations && (
        <Section title="By location" aside={locations.basis}>
          <ul className="stock-rows lines-between">
            {locations.rows.map(location => (
              <li key={location.id}>
                {location.name}
                <strong className="figure">{location.available}</strong>
              </li>
            ))}
          </ul>
        </Section>
      )}

      <div className="item-actions">
        <Button onClick={() => send("copyAll")}>
          <Icon name="doc.on.doc" /> Copy item details
        </Button>
        {detail.refreshing && <Spinner mini title="Refreshing this item" />}
        <Button
          kind="plain"
          title="Refresh this item · Ctrl+R"
          disabled={detail.refreshDisabled}
          onClick={() => send("refreshSelected")}
        >
          <Icon name="arrow.clockwise" /> Refresh
        </Button>
      </div>
      {detail.detailError && (
        <p className="item-problem banner" role="alert">
          <Icon name="exclamationmark.triangle" size={16} />
          <span className="selectable">{detail.detailError}</span>
        </p>
      )}
      <p className="caption">{detail.freshness}</p>
    </article>
  );
}

interface SectionProps {
  readonly title: string;
  readonly aside: ReactNode;
  readonly children: ReactNode;
}

function Section({ title, aside, children }: SectionProps) {
  return (
    <section className="item-section">
      <header>
        <h3 className="section-label">{title}</h3>
        <span className="caption">{aside}</span>
      </header>
      {children}
    </section>
  );
}

function Components({ components: { basis, rows, notes, message } }: { readonly components: ComponentInventory }) {
  return (
    <Section title="Component inventory" aside={basis}>
      {rows.length > 0 && (
        <ul className="stock-rows lines-between">
          {rows.map(({ id, name, sku, per, error, available, unit }) => (
            <li key={id}>
              {name}
              <strong className="figure accent">{available}</strong>
              <span className="caption">
                {sku && <code>{sku}</code>}
                {sku && " · "}
                {per}
              </span>
              <span className="caption figure">{unit}</span>
              {error && <span className="caption warning">{error}</span>}
            </li>
          ))}
        </ul>
      )}
      {notes.map(({ warning, text }) => (
        <p key={text} className={warning ? "caption warning" : "caption"}>
          {text}
        </p>
      ))}
      {message && <p className="caption">{message}</p>}
    </Section>
  );
}
