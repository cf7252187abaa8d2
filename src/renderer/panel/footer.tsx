import type { Footer as FooterState } from "../../core/panel/panelView";
import type { UndoOffer } from "../../core/quote/quoteView";
import { Button, classes, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { KeyHint } from "../controls/keys";
import { QuoteNews } from "../quote/quoteNews";
import { Hints } from "./hints";
import { thenSearch } from "./returnToSearch";
import { send } from "./send";
import { useIsInPlace } from "./unread";

const undoQuote = thenSearch(() => send("undoQuote"));
const redoQuote = thenSearch(() => send("redoQuote"));

export function Footer({ footer }: { readonly footer: FooterState }) {
  const { toast, toastFailed, toastRuns, toastTurn, undo, hints, right, rightIsTotal, quoteNews } = footer;
  const isInPlace = useIsInPlace(toast, toastTurn);
  return (
    <footer className="panel-footer line-above">
      <div hidden={isInPlace} data-news data-turn={toastTurn}>
        {toast !== null && (
          <span key={toastTurn} className={classes("toast", toastFailed && "warning")} title={toast}>
            {toastRuns ? (
              <Spinner mini />
            ) : (
              <Icon name={toastFailed ? "exclamationmark.triangle.fill" : "checkmark.circle.fill"} size={14} />
            )}
            <span className="footer-text two-lines">{toast}</span>
          </span>
        )}
      </div>
      <QuoteNews news={quoteNews} />
      {(toast === null || isInPlace) && (undo ? <UndoStrip undo={undo} /> : <Hints hints={hints} />)}
      <span className={classes(rightIsTotal && "footer-total")}>{right}</span>
    </footer>
  );
}

function UndoStrip({ undo: { hasKeys, title, disabled, redo } }: { readonly undo: UndoOffer }) {
  return (
    <div className="undo-strip">
      {title !== null && (
        <>
          <Icon name="arrow.uturn.backward.circle" size={16} />
          <span className="footer-text one-line" title={title}>
            {title}
          </span>
          <Button
            kind="plain"
            small
            title={hasKeys ? "Undo · Ctrl+Z" : "Undo"}
            label={`Undo: ${title}`}
            disabled={disabled}
            onClick={undoQuote}
          >
            {hasKeys ? <KeyHint keys="Ctrl+Z" label="Undo" /> : "Undo"}
          </Button>
        </>
      )}
      {redo && (
        <Button
          kind="plain"
          small
          title={`Redo ${redo.title}${hasKeys ? " · Ctrl+Y" : ""}`}
          label={`Redo: ${redo.title}`}
          disabled={redo.disabled}
          onClick={redoQuote}
        >
          {hasKeys ? <KeyHint keys="Ctrl+Y" label="Redo" /> : "Redo"}
        </Button>
      )}
    </div>
  );
}
