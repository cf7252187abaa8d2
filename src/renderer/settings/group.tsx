import { type ReactNode, useState } from "react";
import type { SymbolName } from "../../core/bridge/symbols";
import type { SETTINGS_GROUPS } from "../../core/settings/settingsView";
import { Button, Card } from "../controls/controls";
import { Icon } from "../controls/icons";
import { Whose } from "../controls/whose";

interface TitledCardProps {
  readonly label: string;
  readonly symbol: SymbolName;
  /** Disables all controls in the card, except "Details". */
  readonly disabled?: boolean;
  /** Long explanation, shown after a click on "Details". */
  readonly details?: ReactNode;
  readonly children: ReactNode;
}

/** Card with a heading, for a group of settings. */
export function TitledCard({ label, symbol, disabled, details, children }: TitledCardProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <fieldset className="settings-group" aria-label={label} disabled={disabled}>
      <legend>
        <h2 className="section-label">
          <Icon name={symbol} size={14} class="accent" />
          {label}
        </h2>
        {/* Part of the legend, because controls in a legend work even if the fieldset is disabled. */}
        {details && (
          <Whose name={label}>
            <Button kind="plain" small expanded={isOpen} onClick={() => setOpen(!isOpen)}>
              Details <Icon name={isOpen ? "chevron.up" : "chevron.down"} size={12} />
            </Button>
          </Whose>
        )}
      </legend>
      <Card>
        {isOpen && <div className="settings-explained line-below">{details}</div>}
        {children}
      </Card>
    </fieldset>
  );
}

interface GroupProps extends TitledCardProps {
  readonly label: (typeof SETTINGS_GROUPS)[number];
}

export const Group: (props: GroupProps) => ReactNode = TitledCard;

interface ProblemProps {
  readonly text: string;
  /** True if a message box has shown the text before, so that screen readers don't repeat it. */
  readonly isTold?: boolean;
  /** Button for solving the problem that `text` describes. Not needed if such a button is nearby. */
  readonly children?: ReactNode;
}

export function Problem({ text, isTold, children }: ProblemProps) {
  return (
    <p className="problem">
      <Icon name="exclamationmark.triangle.fill" size={14} />
      <span className="selectable" data-news={isTold ? undefined : "problem"}>
        {text}
      </span>
      {children}
    </p>
  );
}
