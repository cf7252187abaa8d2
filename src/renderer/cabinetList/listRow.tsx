import { type FocusEvent, memo, useLayoutEffect, useRef, useState } from "react";
import type { ListPaneRow, ListSearchState } from "../../core/cabinetList/review/listView";
import { deepEqual } from "../../core/values/equal";
import { Amount, Checkbox, classes, IconButton } from "../controls/controls";
import { CommitField } from "../controls/fields";
import { Icon } from "../controls/icons";
import { ignoreSecondClick } from "../controls/lists";
import { useUntilAnswered } from "../controls/useUntilAnswered";
import { Whose } from "../controls/whose";
import { send } from "../panel/send";
import { LIST_STATUS_ICONS } from "./marks";
import { type DrawnRow, RowChoices } from "./rowChoices";
import { CHIP, catchFocus } from "./rowFocus";
import { SplitBox } from "./splitBox";

/** Longer texts of customers are sentences, which have to be read as a whole. */
const LONGEST_ENTRY = 30;

interface ListRowProps extends Omit<DrawnRow, "tabIndex"> {
  /** Catalog search that is open in this row. Null if there is none. */
  readonly search: ListSearchState | null;
  /** True for the row that can be reached with Tab. */
  readonly isCurrent: boolean;
  readonly onFocus: (row: Pick<ListPaneRow, "id" | "index">) => void;
}

/**
 * Row of the list with its pasted text and the matched item. Not drawn again if an update from the main process
 * contains an equal row.
 */
export const ListRow = memo(function ListRow({ row, seen, search, isCurrent, onFocus }: ListRowProps) {
  const { id, index, mark, choice, pasted } = row;
  const element = useRef<HTMLLIElement>(null);
  const [offered, setOffered] = useState<string | null>(null);
  /** True if the row has an item, or the user has just picked one. The focus then moves to the next row without an item. */
  const [hasItem, noteItem] = useUntilAnswered(choice !== null, () => {});
  const [included, include] = useUntilAnswered(row.included, isIn => send("setListIncluded", index, isIn, seen));
  const [isSplitting, openSplitBox] = useUntilAnswered(row.split !== null, opens =>
    send("setListSplit", index, opens ? pasted : null, seen),
  );
  const drawn = { row, seen, tabIndex: isCurrent ? 0 : -1 };

  // biome-ignore lint/correctness/useExhaustiveDependencies: only these take controls away. While Tab moves on, nothing has the focus either.
  useLayoutEffect(() => {
    if (isCurrent) catchFocus(element.current);
  }, [row, seen, search]);

  function pick(itemID: string) {
    send("chooseListItem", index, itemID, seen);
    noteItem(true);
  }

  function noteFocus({ target }: FocusEvent<HTMLElement>) {
    onFocus({ id, index });
    setOffered(target.matches(CHIP) ? target.title : null);
  }

  const focus = (control: string) => element.current?.querySelector<HTMLElement>(control)?.focus();

  function pressSplit() {
    if (isSplitting && row.split !== pasted) focus(".list-split > textarea");
    else openSplitBox(!isSplitting);
  }

  const leaveSplitBox = () => focus(".list-split-button");

  function closeSplitBox() {
    leaveSplitBox();
    openSplitBox(false);
  }

  return (
    <li
      ref={element}
      className={classes(
        "list-row",
        mark,
        included && !hasItem ? "open" : "figure-row",
        !included && "left-out",
        !included && row.text.length > LONGEST_ENTRY && "told",
        isCurrent && "current",
      )}
      data-takes-count={row.isQuantityDoubtful || undefined}
      aria-label={`Line ${row.row}`}
      onFocus={noteFocus}
      onBlur={() => setOffered(null)}
    >
      <Whose name={row.spoken}>
        <span className="list-mark" title={row.statusLabel}>
          <Icon name={LIST_STATUS_ICONS[mark]} size={16} {...(mark === "exact" && { label: row.statusLabel })} />
        </span>
        <p className="list-source one-line" title={row.text}>
          <span className="caption">Line {row.row}: </span>“{row.text}”
        </p>
        <Item row={row} offered={offered} />
        {mark !== "exact" && <RowChoices {...drawn} search={search} onPick={pick} />}
        {mark === "exact" && row.note && <p className="list-doubt caption">{row.note}</p>}
        <CommitField
          name="quantity"
          label="Quantity for"
          value={row.quantity}
          tabIndex={drawn.tabIndex}
          onCommit={typed => send("setListQuantity", index, typed, seen)}
        />
        <p className="figure list-amount">
          <Amount text={row.lineTotal} />
        </p>
        <Checkbox
          label={<span className="spoken">Include</span>}
          title="Include"
          checked={included}
          tabIndex={drawn.tabIndex}
          onChange={include}
        />
        <Tools {...drawn} isSplitting={isSplitting} onSplit={pressSplit} />
        {isSplitting && <SplitBox row={row} seen={seen} onSplit={leaveSplitBox} onClose={closeSplitBox} />}
      </Whose>
    </li>
  );
}, deepEqual);

/**
 * Shows the row's item, or "Pick an item" if there is none. `offered` is the name of the suggested item that has the
 * focus.
 */
function Item({ row: { choice }, offered }: { readonly row: ListPaneRow; readonly offered: string | null }) {
  return (
    <p className="list-item one-line" title={choice ? `${choice.sku} · ${choice.name} · ${choice.price}` : undefined}>
      {choice && <strong>{choice.sku}</strong>} {choice?.name ?? "Pick an item"}
      {!choice && offered && ` · ${offered}`}
    </p>
  );
}

interface ToolsProps extends DrawnRow {
  readonly isSplitting: boolean;
  readonly onSplit: () => void;
}

function Tools({ row: { index, next, suggestedJoin }, seen, tabIndex, isSplitting, onSplit }: ToolsProps) {
  const tool = { size: 14, tabIndex };
  return (
    <div className="list-tools" onClickCapture={ignoreSecondClick}>
      <IconButton
        {...tool}
        symbol="scissors"
        class="list-split-button"
        label="Split…"
        title="Put each item on its own line"
        onClick={onSplit}
      />
      {next !== null && !suggestedJoin && !isSplitting && (
        <IconButton
          {...tool}
          symbol="link"
          label={`Join line ${next} with`}
          title={`Put line ${next} on the same line as this one`}
          onClick={() => send("joinListLine", index, seen)}
        />
      )}
    </div>
  );
}
