import { typedQuantity } from "../../core/cabinetList/listLimits";
import type { ListPaneState } from "../../core/cabinetList/review/listView";
import { ToldChange } from "../controls/toldChange";
import { sayTooQuick } from "../controls/tooQuick";
import { useHeldHeight } from "../controls/useHeldHeight";
import { AssistBar } from "./assistBar";
import { ListRows } from "./listRows";
import { ListStage } from "./listStage";
import { ReviewFoot } from "./reviewFoot";
import { ReviewHead } from "./reviewHead";
import { leadToOpenRow, QUANTITY } from "./rowFocus";

interface ListReviewProps {
  readonly list: ListPaneState;
  /** False while the press that matched the list may come a second time. */
  readonly isRead: boolean;
  readonly onAdd: () => void;
  readonly onEditText: (text: string) => void;
  readonly onCancel: () => void;
}

export function ListReview({ list, isRead, onAdd, onEditText, onCancel }: ListReviewProps) {
  const { notices, style, below } = useHeldHeight();

  /** Whether every line is settled is left to the model: what is drawn may be one pick behind. */
  function add() {
    if (!isRead) return sayTooQuick();
    if (list.adding || dropUnreadableQuantity()) return;
    leadToOpenRow(); // or to the button. Leaving its field sends a typed quantity first.
    onAdd();
  }

  function cancel() {
    if (!list.adding) onCancel();
  }

  return (
    <ListStage class="list-review" onConfirm={add} onCancel={cancel} holdsWork={list.holdsWork}>
      <ReviewHead list={list} />
      <div className="list-notices" style={style}>
        <div ref={notices}>
          <AssistBar assist={list.assist} adding={list.adding} />
        </div>
      </div>
      <ListRows list={list} {...below} />
      <ToldChange text={list.settled} />
      {list.news.map((text, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: each has its place
        <p key={place} hidden data-news>
          {text}
        </p>
      ))}
      <ReviewFoot list={list} isRead={isRead} onAdd={add} onEditText={() => onEditText(list.text)} onCancel={cancel} />
    </ListStage>
  );
}

/** True: the field had no quantity, and goes back to the one from before. The person sees that before it is added. */
function dropUnreadableQuantity(): boolean {
  const field = document.activeElement;
  if (!(field instanceof HTMLInputElement) || !field.matches(QUANTITY) || typedQuantity(field.value)) return false;
  field.blur();
  field.focus();
  return true;
}
