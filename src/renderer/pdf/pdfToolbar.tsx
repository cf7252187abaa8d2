/*
 * Draws the header of the PDF sheet, with the title, the page position, the zoom buttons, and the
 * buttons for sending, printing and closing. It keeps no state: the scale, the fit and the
 * progress arrive as props. A click calls a function from `actions` or `onSend`, the sheet changes
 * its own state, and the header is drawn again from the new props.
 */
import { pdfZoomLabel } from "../../core/pdf/pdfZoom";
import { Button, IconButton, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import type { PdfKeys } from "./pdfKeys";
import type { PdfSheetProps } from "./pdfSheet";

interface PdfToolbarProps extends Pick<PdfSheetProps, "target" | "sendUnavailable" | "onSend"> {
  /** Text such as "Page 2 of 5". Null if the PDF has only one page or isn't loaded. */
  readonly place: string | null;
  /**
   * The sheet gives the same object to its key handler, so a button and its shortcut share one
   * function.
   */
  readonly actions: PdfKeys;
  /**
   * Scale in effect, also while the PDF is fitted to the width. The zoom label shows it in both
   * cases.
   */
  readonly scale: number;
  /**
   * Follows the chosen zoom mode, not the number in `scale`.
   */
  readonly isFitted: boolean;
  readonly isOpen: boolean;
  /**
   * False while the PDF is loading, just like `isOpen`. Print is therefore available during
   * loading, while the zoom buttons are not.
   */
  readonly hasFailed: boolean;
  /**
   * Also true while a print request waits for the PDF to load, so the spinner can appear before
   * any page is prepared.
   */
  readonly isPrinting: boolean;
}

export function PdfToolbar(props: PdfToolbarProps) {
  const { target, place, actions, hasFailed, isPrinting } = props;
  return (
    <header className="line-below">
      <div className="pdf-title">
        <h2 className="title one-line" title={target.title}>
          {target.title}
        </h2>
        <p className="caption">
          <span className="one-line" title={target.caption}>
            {target.caption}
          </span>
          {place && <span>{place}</span>}
        </p>
      </div>
      <Zoom {...props} />
      <div className="pdf-actions">
        <Sending {...props} />
        <Button title="Print · Ctrl+P" locked={hasFailed || isPrinting} onClick={actions.print}>
          {isPrinting ? <Spinner mini title="Preparing the pages" /> : <Icon name="printer" />}
          Print…
        </Button>
        <Button kind="primary" title="Close · Esc" onClick={actions.close}>
          Close
        </Button>
      </div>
    </header>
  );
}

function Zoom({ actions, scale, isFitted, isOpen }: PdfToolbarProps) {
  const shown = pdfZoomLabel(scale);
  return (
    <div className="pdf-zoom">
      <IconButton
        symbol="minus.magnifyingglass"
        title="Zoom out · Ctrl+minus"
        disabled={!isOpen}
        onClick={actions.zoomOut}
      />
      <Button
        kind="plain"
        title="Actual size · Ctrl+0"
        label={`${shown}, set actual size`}
        disabled={!isOpen}
        onClick={actions.actualSize}
      >
        {shown}
      </Button>
      <Button
        kind="plain"
        class="icon-button"
        title="Fit to width · Ctrl+9"
        label="Fit to width"
        pressed={isFitted}
        disabled={!isOpen}
        onClick={actions.fit}
      >
        <Icon name="arrow.left.and.right" size={16} />
      </Button>
      <IconButton
        symbol="plus.magnifyingglass"
        title="Zoom in · Ctrl+plus"
        disabled={!isOpen}
        onClick={actions.zoomIn}
      />
    </div>
  );
}

/**
 * `sendUnavailable` does two jobs: its text replaces the tooltip of both buttons, and it locks
 * them. With null or undefined, each button has its own tooltip and can be pressed.
 */
function Sending({ target: { noun }, sendUnavailable, onSend }: PdfToolbarProps) {
  if (!onSend) return null;
  return (
    <>
      <Button
        title={sendUnavailable ?? `Email this ${noun} with its PDF through Zoho Books`}
        locked={!!sendUnavailable}
        onClick={() => onSend("email")}
      >
        <Icon name="envelope" />
        Email…
      </Button>
      <Button
        title={sendUnavailable ?? `Text this ${noun} with a link to its PDF`}
        locked={!!sendUnavailable}
        onClick={() => onSend("text")}
      >
        <Icon name="message" />
        Text…
      </Button>
    </>
  );
}
