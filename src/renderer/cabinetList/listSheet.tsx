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
import { forgetAutoFocused, ignoreSpaceOnAutoFocused, leadIntoSheet } from "./rowFocus";

interface ListSheetProps {
  readonly quote: QuoteListState;
  /** Pasted text that the user can still edit. Null while the user reviews the items that the app has found in the text. */
  readonly pasted: PastedState | null;
  /** Identifies the AI assistant's quote that the user reviews in this sheet. Null if the user opened the sheet by hand. */
  readonly review: ReviewSerial;
}

let openings = 0;

/** Ignores Enter and Delete right after the found items have appeared, because the user can't have read them yet. */
function refuseUnread(event: KeyboardEvent): void {
  const isUnread = event.currentTarget.matches("[data-unread]");
  if (!isUnread || event.ctrlKey || !/^(Enter|Delete)$/.test(event.key)) return;
  event.preventDefault();
  event.stopPropagation();
  sayTooQuick();
}

/**
 * Sheet for pasting a cabinet list: first its text, then the matched items. The quote changes only when the user adds
 * the list.
 */
export function ListSheet({ quote, pasted, review }: ListSheetProps) {
  const { list, listError, listPicture } = quote;
  const sheet = useRef<HTMLDivElement>(null);
  // Keeps the ID of a list that was hidden with the quote pane, because only the sheet that matched a list can add it.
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
        onKeyDown={ignoreSpaceOnAutoFocused}
        onBlur={forgetAutoFocused}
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
