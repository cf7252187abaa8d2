import { type KeyboardEvent, type MouseEvent, type ReactNode, type RefObject, useRef, useState } from "react";
import type { ListAge, ListFrame } from "../../core/shop/listFrame";
import { Button, classes, Spinner } from "../controls/controls";
import { HeldInPlace } from "../controls/heldInPlace";
import { scrollByPageKey } from "../controls/lists";
import { ignoreStrayClick, refuseClick } from "../controls/presses";
import { Sheet } from "../controls/sheet";
import { ignoreHeldKey } from "../controls/sheetKeys";
import { Warning } from "../controls/warning";
import { SetupMessage } from "../panel/detail";
import { useRowFocus } from "./rowFocus";
import { useRowPresses } from "./rowPresses";

interface ListSheetProps extends ListFrame {
  readonly title: string;
  /** True while the first rows are loading. */
  readonly reading?: boolean;
  /** Message to show if there are no rows. */
  readonly empty?: string | null;
  /**
   * Button that closes the details of a row and returns to the list. Escape presses it too. Null while the list is
   * shown.
   */
  readonly back?: { readonly label: string; readonly onBack: () => void } | null;
  /** Button that loads more rows. Null if there are none. */
  readonly moreButton?: { readonly label: string; readonly onMore: () => void } | null;
  readonly onRefresh?: () => void;
  /** Label of the button that closes the sheet. "Done" by default. */
  readonly closeLabel?: string;
  readonly onClose: () => void;
  /** Filters between the heading and the rows. They don't scroll with the rows. */
  readonly filters?: ReactNode;
  /** Identifies the list if the sheet has several. Switching lists scrolls back to the top. */
  readonly list?: string;
  readonly children: ReactNode;
}

/** Sheet with a list from the service, such as pickups or Square sales. Shows loading, errors and the list's age. */
export function ListSheet(props: ListSheetProps) {
  const { title, loading, loads, message, showSettings, notice, checked, summary, moreButton, onClose, children } =
    props;
  const { reading, empty, back, onRefresh, closeLabel = "Done", filters, list } = props;
  const sheet = useRef<HTMLElement>(null);
  const scroller = useRef<HTMLDivElement>(null);
  const [read, setRead] = useState({ loading, loads, summary });
  // A fast load may end before the page has drawn `loading`.
  if (read.loading !== loading || read.loads !== loads) setRead({ loading, loads, summary });
  useRowFocus(sheet);

  function takeKey(event: KeyboardEvent) {
    if (!(event.target instanceof HTMLSelectElement)) scrollByPageKey(event.nativeEvent, scroller.current);
  }

  return (
    <Sheet
      ref={sheet}
      label={title}
      class="list-sheet"
      onKeyDownCapture={ignoreHeldKey}
      onKeyDown={takeKey}
      leave={back?.onBack ?? onClose}
      holdsWork={false}
      onClickCapture={ignoreStrayClick}
    >
      <header className="button-row line-below">
        {back && (
          <Button kind="plain" class="flush" title="Back · Esc" onClick={back.onBack}>
            ← {back.label}
          </Button>
        )}
        <h2 className="title">{title}</h2>
        <div className="button-row at-end">
          <span className="list-age caption">
            {loading && <Spinner mini title="Loading" />}
            {checked && <Age {...checked} />}
          </span>
          {onRefresh && (
            <Button kind="plain" locked={loading || message !== null} onClick={onRefresh}>
              Refresh
            </Button>
          )}
          <Button title={back ? "Close" : "Close · Esc"} onClick={onClose}>
            {closeLabel}
          </Button>
        </div>
      </header>
      {filters}
      <Scroller key={list} ref={scroller}>
        {message && <SetupMessage text={message} showSettings={showSettings} />}
        {children}
        {(reading || empty) && (
          <div className="empty">
            <p data-news>{reading ? `Reading ${title.toLowerCase()}…` : empty}</p>
          </div>
        )}
        {moreButton && !message && (
          <Button kind="plain" class="flush" locked={loading} onClick={moreButton.onMore}>
            {moreButton.label}
          </Button>
        )}
        <Warning text={notice} class="list-notice line-above" />
      </Scroller>
      {/* For screen readers: the number of rows after a load, but not after each background refresh. */}
      <p hidden data-news data-turn={loads}>
        {loading && !reading ? "Reading…" : (message ?? read.summary)}
      </p>
    </Sheet>
  );
}

interface ScrollerProps {
  readonly ref: RefObject<HTMLDivElement | null>;
  readonly children: ReactNode;
}

function Scroller({ ref, children }: ScrollerProps) {
  const { handlers, isUnseen } = useRowPresses(ref);

  function takeClick(click: MouseEvent) {
    if (click.detail === 0 || !isUnseen(click.target)) return;
    refuseClick(click, true);
    click.preventDefault(); // Otherwise a checkbox would change without the app noticing.
  }

  return (
    <div ref={ref} className="scroller" {...handlers} onClickCapture={takeClick}>
      <HeldInPlace />
      {children}
    </div>
  );
}

/** Shows when the list was last loaded. The tooltip explains why a background refresh failed. */
function Age({ text, problem }: ListAge) {
  return (
    <span className={classes(problem !== null && "warning")} title={problem ?? undefined}>
      {problem !== null && (
        <>
          Couldn't refresh
          <br />
        </>
      )}
      {text}
    </span>
  );
}
