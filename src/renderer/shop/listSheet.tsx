import { type KeyboardEvent, type ReactNode, useRef } from "react";
import { Button, Spinner } from "../controls/controls";
import { trapTab } from "../controls/focus";
import { ignoreSecondClick } from "../controls/lists";
import { Overlay } from "../controls/overlay";
import { ignoreHeldKey } from "../controls/sheetKeys";
import { SetupMessage } from "../panel/detail";

interface ListSheetProps {
  readonly title: string;
  readonly loading: boolean;
  /** Why there is no list. */
  readonly message: string | null;
  readonly showSettings: boolean;
  /** What went wrong last. */
  readonly notice: string | null;
  /** The button for older ones. Null when there are none. */
  readonly moreLabel: string | null;
  readonly onRefresh: () => void;
  readonly onMore: () => void;
  readonly onClose: () => void;
  readonly children: ReactNode;
}

/** The frame of the lists that the service keeps. */
export function ListSheet(props: ListSheetProps) {
  const { title, loading, message, showSettings, notice, moreLabel, onRefresh, onMore, onClose, children } = props;
  const sheet = useRef<HTMLElement>(null);

  function takeKey(event: KeyboardEvent) {
    trapTab(event, sheet.current);
    if (event.key !== "Escape") return;
    event.preventDefault();
    event.stopPropagation();
    onClose();
  }

  return (
    <Overlay label={title} firstFocus={sheet}>
      <article
        ref={sheet}
        className="sheet list-sheet"
        tabIndex={-1}
        onKeyDownCapture={ignoreHeldKey}
        onKeyDown={takeKey}
        onClickCapture={ignoreSecondClick}
      >
        <header className="button-row line-below">
          <h2 className="title">{title}</h2>
          {loading && <Spinner mini title="Loading" />}
          <Button kind="plain" locked={loading || message !== null} onClick={onRefresh}>
            Refresh
          </Button>
          <Button title="Close · Esc" onClick={onClose}>
            Done
          </Button>
        </header>
        <div className="scroller">
          {message && <SetupMessage text={message} showSettings={showSettings} />}
          {notice && (
            <p className="caption warning selectable" role="alert">
              {notice}
            </p>
          )}
          {children}
          {moreLabel && (
            <Button kind="plain" locked={loading} onClick={onMore}>
              {moreLabel}
            </Button>
          )}
        </div>
      </article>
    </Overlay>
  );
}
