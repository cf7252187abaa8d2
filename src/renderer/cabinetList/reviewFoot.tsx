import type { ListPaneState } from "../../core/cabinetList/review/listView";
import { Format } from "../../core/values/format";
import { Amount, Button, Checkbox } from "../controls/controls";
import { KeyHint } from "../controls/keys";
import { LeaveButton } from "../controls/leaving";
import { ignoreSecondClick } from "../controls/lists";
import { send } from "../panel/send";
import { ListProblem } from "./listStage";
import { returnToRows } from "./rowKeys";

interface FootProps {
  readonly list: ListPaneState;
  readonly isRead: boolean;
  readonly onAdd: () => void;
  readonly onEditText: () => void;
  readonly onCancel: () => void;
}

export function ReviewFoot({ list, isRead, onAdd, onEditText, onCancel }: FootProps) {
  const { adding, quoteLineCount } = list;
  const addKeys = list.besideQuote === "" ? "Ctrl+Enter" : "Enter"; // Ctrl+Enter only leads to the button.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys are those of the buttons in it
    <footer className="list-foot line-above" onKeyDown={returnToRows}>
      {list.error && <ListProblem text={list.error} />}
      <LeaveButton locked={adding} leave={onCancel} />
      <div className="quote-total">
        <h3 className="caption">Estimated cabinets</h3>
        <strong className="selectable">
          <Amount text={list.subtotal} />
        </strong>
        <p className="caption" title={list.summary}>
          {list.summary}
        </p>
      </div>
      <div className="list-actions">
        {quoteLineCount > 0 && (
          <Checkbox
            label={`Replace the ${Format.counted(quoteLineCount, "line")} on the quote`}
            checked={list.replacing}
            disabled={adding}
            onChange={replacing => send("setListReplacing", replacing)}
          />
        )}
        <div className="button-row" onClickCapture={ignoreSecondClick}>
          <Button disabled={adding} onClick={onEditText}>
            Edit text
          </Button>
          <KeyHint keys={addKeys} />
          <p hidden data-news="obstacle">
            {list.addTitle}
          </p>
          <Button
            kind="primary"
            class="list-add"
            title={addKeys}
            locked={list.addDisabled}
            unread={!isRead}
            leavesFocus
            onClick={onAdd}
          >
            {list.addTitle}
          </Button>
        </div>
      </div>
    </footer>
  );
}
