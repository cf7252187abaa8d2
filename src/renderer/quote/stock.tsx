import { useState } from "react";
import type { SymbolName } from "../../core/bridge/symbols";
import type { StockBadgeState, StockBanner, StockHeader } from "../../core/quote/stock/stockView";
import { Button, classes, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";

const MARKS: { readonly [Level in StockBadgeState["level"]]?: SymbolName } = {
  notLoaded: "questionmark.circle",
  unknown: "questionmark.circle",
  out: "exclamationmark.circle.fill",
  short: "exclamationmark.triangle.fill",
};

/**
 * Shows how old the stock figures are, with a button to refresh them. Screen readers announce updates only while the
 * button has the focus.
 */
export function StockStatus({ header }: { readonly header: StockHeader }) {
  const { text, tone } = header;
  const [isHere, setHere] = useState(false);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't lie in the header's grid
    <div
      role="group"
      aria-label="Stock"
      className={classes("caption stock-status", (tone === "stale" || tone === "missing") && "warning")}
      onFocus={() => setHere(true)}
      onBlur={() => setHere(false)}
    >
      {tone === "busy" ? (
        <Spinner mini title={text} />
      ) : (
        <Icon name={tone === "missing" ? "questionmark.circle" : "clock"} size={12} />
      )}
      <p className="one-line" data-news={isHere || undefined} title={text}>
        {text}
      </p>
      <StockRefreshButton header={header} />
    </div>
  );
}

/** Button to refresh the stock. Stays visible while the stock is read, so that it keeps the focus. */
function StockRefreshButton({ header: { tone, refreshTitle } }: { readonly header: StockHeader }) {
  const isBusy = tone === "busy";
  if (!refreshTitle && !isBusy) return null;
  const does = refreshTitle === "Sync" ? "Sync the catalog" : "Read every line's stock from Zoho again";
  return (
    <Button
      kind="plain"
      small
      locked={isBusy}
      title={isBusy ? "Stock is being read" : does}
      onClick={() => send("refreshQuoteStock")}
    >
      {refreshTitle ?? "Refresh"}
    </Button>
  );
}

/** Warning about items that are short or out of stock. Empty if there are none. */
export function Shortage({ banner }: { readonly banner: StockBanner | null }) {
  return (
    <div
      className="caption stock-shortage"
      data-level={banner?.severity}
      title={banner ? `${banner.summary} ${banner.caption}` : undefined}
    >
      <p hidden data-news>
        {banner && `${banner.summary}: ${banner.lines}`}
      </p>
      {banner && (
        <>
          <Icon name="exclamationmark.triangle.fill" size={12} />
          <strong className="one-line">{banner.summary}</strong> <span className="one-line">{banner.caption}</span>
        </>
      )}
    </div>
  );
}

export function StockBadge({ level, label, alert, stale, note, tooltip }: StockBadgeState) {
  if (label === null) return null;
  const mark = MARKS[level];
  return (
    <p className={classes("caption stock-badge", alert && "alert", stale && "stale")} title={tooltip}>
      {level === "loading" && <Spinner mini title={label} />}
      {mark && <Icon name={mark} size={11} />}
      {stale && <Icon name="clock" size={11} />}
      <span className="one-line">{note === null ? label : `${label} · ${note}`}</span>
    </p>
  );
}
