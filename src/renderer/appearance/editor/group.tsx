import type { ReactNode } from "react";
import type { SymbolName } from "../../../core/bridge/symbols";
import { Icon } from "../../controls/icons";

interface GroupProps {
  readonly label: string;
  readonly symbol: SymbolName;
  readonly children: ReactNode;
}

export function Group({ label, symbol, children }: GroupProps) {
  return (
    <section className="option-group" aria-label={label}>
      <h2 className="section-label">
        <Icon name={symbol} size={14} /> {label}
      </h2>
      {children}
    </section>
  );
}
