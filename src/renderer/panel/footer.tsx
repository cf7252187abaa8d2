import type { Footer as FooterState } from "../../core/panel/panelView";
import { classes } from "../controls/controls";
import { Icon } from "../controls/icons";
import { KeyHint } from "../controls/keys";

export function Footer({ footer: { toast, toastFailed, hints, right } }: { readonly footer: FooterState }) {
  return (
    <footer className="panel-footer line-above">
      <div role="status">
        {toast !== null && (
          <span key={toast} className={classes("toast", toastFailed && "warning")}>
            <Icon name={toastFailed ? "exclamationmark.triangle.fill" : "checkmark.circle.fill"} size={14} />
            {toast}
          </span>
        )}
      </div>
      {toast === null && (
        <div className="footer-hints">
          {hints.map(({ keys, label }) => (
            <KeyHint key={keys} keys={keys} label={label} />
          ))}
        </div>
      )}
      <span>{right}</span>
    </footer>
  );
}
