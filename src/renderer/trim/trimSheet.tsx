/*
 * Lays out the trim sheet from a TrimSheetState: the source of the counts, the rows, the warnings
 * and the outcome with its buttons. Clicks and keys both end in send, and the sheet changes only
 * when a new state comes back as props. Keys pass through trimKey first, and useTrimFocus keeps
 * the focus with the highlighted row. Messages that act on calculated trim carry the state's
 * version, which tells the receiver what the user was looking at.
 */
import { type CSSProperties, type KeyboardEvent, useRef } from "react";
import type { TrimSheetState } from "../../core/trim/trimView";
import { Button, classes, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { LeaveButton } from "../controls/leaving";
import { Sheet } from "../controls/sheet";
import { ToldChange } from "../controls/toldChange";
import { Warning } from "../controls/warning";
import { Hints } from "../panel/hints";
import { send } from "../panel/send";
import { ButtonKeys } from "../quote/section";
import { useTrimFocus } from "./trimFocus";
import { trimKey } from "./trimKeys";
import { TrimRowView } from "./trimRowView";

const TITLE = "Toe kick & molding";

/**
 * Shared by the sheet and its leave button, so that both ways out send the same message.
 */
const leave = () => send("closeTrim");

interface TrimProps {
  readonly sheet: TrimSheetState;
}

/**
 * Sheet that calculates toe kick and molding for the quote's cabinets. The quote changes only when the user clicks "Set
 * on quote".
 */
export function TrimSheet({ sheet }: TrimProps) {
  // The hook searches inside this element for the highlighted row, so the ref has to reach the
  // sheet's outermost element.
  const box = useRef<HTMLElement>(null);
  useTrimFocus(box, sheet);

  function takeKey(event: KeyboardEvent) {
    // False means that the key belongs to the focused control, so the event goes on untouched.
    if (!trimKey(event.nativeEvent, sheet)) return;
    // Runs even when trimKey sent nothing, as for a held Enter. The key still counts as used and
    // must not also press something or reach a handler further out.
    event.preventDefault();
    event.stopPropagation();
  }

  // The cast is needed because CSSProperties doesn't know custom properties such as --rows. In
  // data-news, undefined leaves the attribute out, whereas React would write false as the text
  // "false", and a selector for the attribute would still match.
  return (
    <Sheet
      ref={box}
      label={TITLE}
      class="trim-sheet"
      style={{ "--rows": sheet.rows.length } as CSSProperties}
      onKeyDown={takeKey}
      leave={leave}
      holdsWork={sheet.holdsWork}
    >
      <header className="line-below">
        <h2 className="title">{TITLE}</h2>
        <p
          className={classes("caption one-line trim-source", sheet.exact && "exact")}
          data-news={sheet.exact || undefined}
          title={sheet.source}
        >
          {sheet.source}
        </p>
        <Design sheet={sheet} />
      </header>
      <Rows sheet={sheet} />
      <ToldChange text={sheet.highlighted} />
      <Notes sheet={sheet} />
      <Foot sheet={sheet} />
    </Sheet>
  );
}

function Design({ sheet: { designButton, version, asking, unavailable, error, notice } }: TrimProps) {
  // Without a button the whole block goes, including any error or notice in the state.
  if (!designButton) return null;
  const { title, help, disabled } = designButton;
  // The click sends the same message and version as Ctrl+G in trimKeys. The inner data-news
  // element stays in place while its texts come and go.
  return (
    <div className="trim-design">
      <Button small leavesFocus title={help} locked={disabled} onClick={() => send("getTrimDesignCounts", version)}>
        <Icon name="square.grid.2x2" />
        <span>
          {title}
          <ButtonKeys keys="Ctrl+G" />
        </span>
      </Button>
      <div className="caption">
        {unavailable && <p>{unavailable}</p>}
        {error && (
          <p className="warning selectable" data-news="problem">
            {error}
          </p>
        )}
        <div data-news>
          {asking && <Waiting text="Asking the Plandrel…" />}
          {notice && <p className="accent">{notice}</p>}
        </div>
      </div>
    </div>
  );
}

function Rows({ sheet: { rows, empty, pricing, lengthReset } }: TrimProps) {
  // A text in empty replaces the list, even if there are rows.
  if (empty) {
    return (
      <div className="empty">
        <Icon name="ruler" size={22} />
        <p>{empty}</p>
      </div>
    );
  }
  // The role is the key, so a row keeps its field and focus when the state changes. Roles must
  // therefore be unique in the list.
  return (
    <ul className="scroller" aria-label="Kinds of trim">
      {rows.map(row => (
        <TrimRowView key={row.role} row={row} pricing={pricing} lengthReset={lengthReset} />
      ))}
    </ul>
  );
}

/** Warnings about the trim calculated from the design. Placed outside the scrolling rows, so that they stay visible. */
function Notes({ sheet: { notes } }: TrimProps) {
  // Avoids an empty box with a line above it. Below, the Set drops repeated notes, because the
  // text is also the key: "a", "b", "a" gives two paragraphs.
  if (notes.length === 0) return null;
  return (
    <div className="trim-notes caption line-above" data-news="problem">
      {[...new Set(notes)].map(note => (
        <p key={note} className="warning">
          {note}
        </p>
      ))}
    </div>
  );
}

function Foot({ sheet }: TrimProps) {
  const { version, missing, problem, blocker, summary, staying, keyHints, asking, pricing, setDisabled } = sheet;
  // While the design is being asked for, a blocker is still shown and styled as blocked, but isn't
  // marked as a problem, since the answer may remove it.
  const isInTheWay = blocker !== null && !asking;
  // The blocker takes the place of the summary, so only one of them is seen. The button is locked
  // by the same setDisabled that trimKey checks for Enter, which keeps mouse and keyboard in
  // agreement.
  return (
    <footer className="line-above">
      <Warning text={missing} />
      <Warning text={problem} />
      <p
        className={classes("trim-outcome", blocker !== null && "blocked")}
        data-news={isInTheWay ? "problem" : undefined}
      >
        {blocker ?? summary}
      </p>
      {staying && <p className="caption">{staying}</p>}
      <div className="trim-buttons">
        <LeaveButton leave={leave} />
        <Hints hints={keyHints} />
        <div className="caption" data-news>
          {pricing && <Waiting text="Pricing from Books…" />}
        </div>
        <Button
          kind="primary"
          title="Set on quote · Enter"
          locked={setDisabled}
          onClick={() => send("setTrimOnQuote", version)}
        >
          Set on quote
        </Button>
      </div>
    </footer>
  );
}

/**
 * Used both for the design counts and for pricing, which have separate flags and can show at the
 * same time.
 */
function Waiting({ text }: { readonly text: string }) {
  return (
    <p className="trim-waiting">
      <Spinner mini /> {text}
    </p>
  );
}
