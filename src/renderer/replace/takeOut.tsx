import { memo, useEffect, useRef, useState } from "react";
import type { ReplaceLineState } from "../../core/replace/replaceView";
import { withID } from "../../core/values/lists";
import { Amount, Checkbox } from "../controls/controls";
import { send } from "../panel/send";
import { moveInList } from "./replaceKeys";

/** Quote lines that the user can tick for removal. The Tab key stops at only one line. The arrow keys move between lines. */
export function TakeOut({ lines }: { readonly lines: readonly ReplaceLineState[] }) {
  const list = useRef<HTMLUListElement>(null);
  const [currentID, setCurrentID] = useState(lines.find(line => line.ticked)?.id ?? "");
  const current = withID(lines, currentID) ?? lines[0];

  useEffect(() => {
    list.current?.querySelector(":checked")?.scrollIntoView({ block: "center" });
  }, []);

  return (
    <section className="replace-lines line-beside">
      <h3 className="section-label">Take out</h3>
      <ul ref={list} className="scroller" aria-label="Take out" onKeyDown={moveInList}>
        {lines.map(line => (
          <Line key={line.id} {...line} isCurrent={line === current} onFocus={setCurrentID} />
        ))}
      </ul>
    </section>
  );
}

interface LineProps extends ReplaceLineState {
  readonly isCurrent: boolean;
  readonly onFocus: (id: string) => void;
}

const Line = memo(function Line({
  id,
  label,
  distinctTitle,
  name,
  ticked,
  quantity,
  total,
  isCurrent,
  onFocus,
}: LineProps) {
  return (
    <li title={name} onFocus={() => onFocus(id)}>
      <Checkbox
        checked={ticked}
        tabIndex={isCurrent ? 0 : -1}
        onChange={on => send("tickReplaceLine", id, on)}
        label={
          <>
            <span className="replace-sku">
              {label}
              <span className="spoken">{distinctTitle.slice(label.length)}</span>
            </span>
            <span className="caption">×{quantity}</span>
            <span className="caption figure">
              <Amount text={total} />
            </span>
          </>
        }
      />
    </li>
  );
});
