import { type ReactNode, useState } from "react";
import type { SymbolName } from "../../../core/bridge/symbols";
import { Icon } from "../../controls/icons";

interface GroupProps {
  readonly label: string;
  readonly symbol: SymbolName;
  /** Tells while it is closed what is special in it. */
  readonly summary: string;
  readonly children: ReactNode;
}

/** Options that are out of the way until somebody opens them. */
export function Group({ label, symbol, summary, children }: GroupProps) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <section className="option-group" aria-label={label}>
      <button type="button" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
        <Icon name={symbol} size={16} class="accent" />
        <strong>{label}</strong>
        <span className="caption one-line" title={summary}>
          {!isOpen && summary}
        </span>
        <Icon name={isOpen ? "chevron.up" : "chevron.down"} size={14} />
      </button>
      {isOpen && (
        <div ref={showAll} data-place tabIndex={-1}>
          {children}
        </div>
      )}
    </section>
  );
}

/** It may open below the edge. */
function showAll(content: HTMLElement | null): void {
  content?.parentElement?.scrollIntoView({ block: "nearest" });
}
