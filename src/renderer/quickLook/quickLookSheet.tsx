/*
 * Draws the Quick Look sheet of one item from a single `look` state: a head that names the item, a
 * scrolling middle with its price and stock, and a foot with ways to open it elsewhere. The
 * components keep no state of their own. Their buttons only send messages, so the sheet changes or
 * goes away when its parent renders again with a new state.
 */
import type { KeyboardEvent } from "react";
import type { QuickLookState } from "../../core/quickLook/quickLookView";
import { ItemPhoto } from "../catalog/itemPhoto";
import { Button, classes, IconButton } from "../controls/controls";
import { Icon } from "../controls/icons";
import { scrollByPageKey } from "../controls/lists";
import { Sheet } from "../controls/sheet";
import { Section } from "../panel/detail";
import { Metric } from "../panel/metric";
import { send } from "../panel/send";

interface Look {
  readonly look: QuickLookState;
}

/**
 * Pressing outside, leaving the sheet and the button in the head all end here. It sends a message
 * and hides nothing by itself.
 */
const close = () => send("closeQuickLook");

export function QuickLookSheet({ look }: Look) {
  function takeKey(event: KeyboardEvent) {
    // The focus may be on a button outside the scrolling middle, so the keys are passed on with
    // the `.scroller` that `Figures` draws. Without that class there would be nothing to scroll.
    scrollByPageKey(event.nativeEvent, event.currentTarget.querySelector(".scroller"));
  }

  return (
    <Sheet
      label={`Quick Look: ${look.accessibility}`}
      class="quick-look"
      keys="main"
      onOutside={close}
      onKeyDown={takeKey}
      leave={close}
      holdsWork={false}
    >
      <Head look={look} />
      <Figures look={look} />
      <Foot look={look} />
    </Sheet>
  );
}

function Head({ look }: Look) {
  const { name, sku, skuEmpty, photoSKU, photoVersion, composite } = look;
  // An item without a SKU is labelled by its name on the photo and shows "No SKU" below. A name of
  // 61 characters gets the class `long`, one of 60 doesn't.
  return (
    <header className="detail-head item-head">
      <ItemPhoto sku={photoSKU} size={64} version={photoVersion} composite={composite} label={skuEmpty ? name : sku} />
      <p className="section-label">
        {look.type}
        {look.inactive && <b className="warning"> · INACTIVE</b>}
      </p>
      <h2 className={classes("title selectable", name.length > 60 && "long")}>{name}</h2>
      <p className={classes("item-sku", skuEmpty ? "caption" : "selectable")}>
        <span title={sku}>{skuEmpty ? "No SKU" : sku}</span>
      </p>
      <IconButton symbol="xmark" size={14} label="Close Quick Look" title="Close · Esc" onClick={close} />
    </header>
  );
}

function Figures({ look }: Look) {
  const { locations, components } = look;
  // Each stock message is its own React key, so the messages of one item must differ.
  return (
    <div className="detail scroller">
      <div className="metrics">
        <Metric label="Selling price" value={look.price} caption="Standard rate" />
        <Metric
          label={look.availableLabel}
          value={look.available}
          caption={look.availableCaption}
          help={look.availableHelp}
          accent
        />
      </div>
      {look.stockMessages.map(message => (
        <p key={message} className="caption">
          {message}
        </p>
      ))}
      {locations && <Stocks title="By location" rows={locations.rows} />}
      {components && <Stocks title="Components · available" rows={components.rows} message={components.message} />}
    </div>
  );
}

interface StocksProps {
  readonly title: string;
  readonly rows: readonly {
    readonly id: string;
    readonly name: string;
    /**
     * If present, it is shown in place of the name, which moves to the tooltip.
     */
    readonly sku?: string;
    readonly available: string;
  }[];
  readonly message?: string | null;
}

function Stocks({ title, rows, message }: StocksProps) {
  // A message alone is enough to show the section: no rows with a message give the title and the
  // message, no rows without one give nothing. The location list passes no message, so it
  // disappears when empty.
  if (rows.length === 0 && !message) return null;
  return (
    <Section title={title}>
      <ul className="figure-rows lines-between">
        {rows.map(({ id, name, sku, available }) => (
          <li key={id}>
            {sku ? <code title={name}>{sku}</code> : name}
            <strong className="figure">{available}</strong>
          </li>
        ))}
      </ul>
      {message && <p className="caption">{message}</p>}
    </Section>
  );
}

function Foot({ look: { id, freshness, canOpen, openHelp, zohoDisabled } }: Look) {
  // Each button is left out, not greyed, when the state rules it out, so the foot may hold the
  // freshness text alone.
  return (
    <footer className="button-row line-above">
      <p className="caption">{freshness}</p>
      <div className="button-row">
        {canOpen && (
          <Button kind="primary" title={openHelp} onClick={() => send("openItem", id)}>
            <Icon name="arrow.right.circle" /> Open in Items
          </Button>
        )}
        {!zohoDisabled && (
          <Button onClick={() => send("openItemInZoho", id)}>
            <Icon name="arrow.up.right.square" /> Open in Zoho
          </Button>
        )}
      </div>
    </footer>
  );
}
