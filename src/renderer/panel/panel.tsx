import type { MouseEvent } from "react";
import type { Banner, PanelState } from "../../core/panel/panelView";
import { Icon } from "../controls/icons";
import { Footer } from "./footer";
import { PanelHead } from "./panelHead";
import { send } from "./send";
import { Welcome } from "./welcome";

export function Panel({ state }: { readonly state: PanelState }) {
  return (
    <div className="panel" role="application" aria-label="Quorvel Tessan" onMouseDown={keepFocus}>
      <PanelHead state={state} />
      <ModeRow state={state} />
      <Banners banners={state.banners} />
      <div className="panel-body">{state.welcome && <Welcome welcome={state.welcome} />}</div>
      <Footer footer={state.footer} />
    </div>
  );
}

/** Typing goes on after a click that hits neither a control nor a text that can be selected. */
function keepFocus(event: MouseEvent): void {
  const { target } = event;
  if (!(target instanceof Element) || target.closest("a, button, input, select, textarea, summary")) return;
  if (getComputedStyle(target).userSelect === "none") event.preventDefault();
}

function ModeRow({ state: { modes, searchMode } }: { readonly state: PanelState }) {
  return (
    <div className="mode-row">
      <div className="mode-tabs" role="tablist" aria-label="What to search">
        {modes.map(({ id, title, shortcut }) => (
          <button
            key={id}
            type="button"
            role="tab"
            aria-selected={id === searchMode}
            tabIndex={id === searchMode ? 0 : -1}
            title={`${title} · ${shortcut}`}
            onClick={() => send("switchMode", id)}
          >
            {title}
          </button>
        ))}
      </div>
    </div>
  );
}

function Banners({ banners }: { readonly banners: readonly Banner[] }) {
  return (
    <div role="status">
      {banners.map(({ text, symbol, info }) => (
        <p key={text} className={info ? "banner info" : "banner"} title={text}>
          <Icon name={symbol} size={16} />
          <span>{text}</span>
        </p>
      ))}
    </div>
  );
}
