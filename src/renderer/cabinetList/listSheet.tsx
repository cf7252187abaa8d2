import { type KeyboardEvent, useLayoutEffect, useRef, useState } from "react";
import type { ReviewSerial } from "../../core/assistants/assistantsView";
import type { QuoteListState } from "../../core/cabinetList/review/listView";
import type { PastedState } from "../../core/quote/pastedText";
import { Overlay } from "../controls/overlay";
import { ignoreHeldKey } from "../controls/sheetKeys";
import { sayTooQuick } from "../controls/tooQuick";
import { useIsRead } from "../controls/useIsRead";
import { request, send } from "../panel/send";
import { ListReview } from "./listReview";
import { LIST_TITLE } from "./listStage";
import { ListText } from "./listText";
import { forgetUnaimed, ignoreUnaimedSpace, leadIntoSheet } from "./rowFocus";

interface ListSheetProps {
  readonly quote: QuoteListState;
  /** The text, until it is under review. */
  readonly pasted: PastedState | null;
  /** The assistant's quote that it opened for. Null: the person opened it. */
  readonly review: ReviewSerial;
}

let openings = 0;

/** Nobody settles a line that they can't have read. */
function refuseUnread(event: KeyboardEvent): void {
  const isUnread = event.currentTarget.matches("[data-unread]");
  if (!isUnread || event.ctrlKey || !/^(Enter|Delete)$/.test(event.key)) return;
  event.preventDefault();
  event.stopPropagation();
  sayTooQuick();
}

/** First the text, then its review. Nothing reaches the quote until the list is added. */
export function ListSheet({ quote, pasted, review }: ListSheetProps) {
  const { list, listError, listPicture } = quote;
  const sheet = useRef<HTMLDivElement>(null);
  // A list outlasts a hidden composer, and is added only under the opening that matched it.
  const [opening] = useState(
    () => list?.opening ?? (review === null ? `list:manual:${++openings}` : `list:review:${review}`),
  );
  const isReviewing = list !== null;
  const [matches, setMatches] = useState(0);
  const isRead = useIsRead(isReviewing && matches > 0 ? `match ${matches}` : null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each stage has its own place to begin
  useLayoutEffect(() => leadIntoSheet(sheet.current), [isReviewing]);

  const cancel = () => void request("cancelList", review);

  function match(typed: string) {
    setMatches(count => count + 1);
    return request("matchList", typed, review, opening);
  }

  return (
    <Overlay label={LIST_TITLE}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it only holds keys back */}
      <div
        ref={sheet}
        className="sheet pasted-list"
        data-unread={!isRead || undefined}
        onKeyDownCapture={event => {
          ignoreHeldKey(event);
          refuseUnread(event);
        }}
        onKeyDown={ignoreUnaimedSpace}
        onBlur={forgetUnaimed}
      >
        {list ? (
          <ListReview
            list={list}
            isRead={isRead}
            onAdd={() => send("addList", review, opening)}
            onEditText={() => send("closeList")}
            onCancel={cancel}
          />
        ) : (
          pasted && (
            <ListText pasted={pasted} listError={listError} picture={listPicture} onMatch={match} onCancel={cancel} />
          )
        )}
      </div>
    </Overlay>
  );
}
