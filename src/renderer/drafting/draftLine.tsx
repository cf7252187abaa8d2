import { memo } from "react";
import type { DraftLineState, DraftMark } from "../../core/drafting/describeView";
import { deepEqual } from "../../core/values/equal";
import { Amount, Checkbox, classes } from "../controls/controls";
import { Whose } from "../controls/whose";
import { send } from "../panel/send";

interface DraftLineProps {
  readonly line: DraftLineState;
  readonly locked: boolean;
}

/** Line of a draft. A click anywhere on the line ticks or unticks it. */
export const DraftLine = memo(function DraftLine({ line, locked }: DraftLineProps) {
  const { sku, name, included, fresh, reason, mark, sign, quantity, price, spoken } = line;
  return (
    <li className={classes("draft-line", fresh && "fresh", !included && "left-out")}>
      <Whose name={spoken}>
        <Checkbox
          checked={included}
          label={<span className="spoken">Include</span>}
          title={name}
          onChange={() => {
            if (!locked) send("toggleDraftLine", sku);
          }}
        />
      </Whose>
      <DraftSign mark={mark} sign={sign} />
      <strong className="draft-sku">{sku}</strong>
      <p className="figure">{quantity}</p>
      <p className="figure draft-price">{price && <Amount text={price} />}</p>
      <div className="draft-about">
        <div>
          <p className="draft-name">{name}</p>
          {reason && <p className="draft-reason">{reason}</p>}
        </div>
        <Flags line={line} />
      </div>
    </li>
  );
}, deepEqual);

export function DraftSign({ mark, sign }: { readonly mark: DraftMark; readonly sign: string }) {
  return (
    <span className={`draft-sign ${mark}`} aria-hidden>
      {sign}
    </span>
  );
}

function Flags({ line: { assumed, stock } }: { readonly line: DraftLineState }) {
  if (!assumed && !stock) return null;
  return (
    <p className="draft-flags">
      {assumed && <span className="badge assumed">Assumed</span>}
      {stock && <span className="badge warning">{stock}</span>}
    </p>
  );
}
