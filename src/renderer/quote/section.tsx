import { type CSSProperties, type ReactNode, useState } from "react";
import { Icon } from "../controls/icons";

/** Titles of the sections that the user has opened. They are still open when the quote pane is closed and shown again. */
const opened = new Set<string>();

interface SectionProps {
  readonly title: string;
  /**
   * Dims the section and ignores most clicks in it. Its controls can still be used by keyboard, so the model has to
   * refuse or delay their changes.
   */
  readonly disabled?: boolean;
  /** True if nothing in the section is needed yet. Only its title is shown then, and clicking it opens the section. */
  readonly canWait?: boolean;
  /** Content beside the section's title. */
  readonly aside?: ReactNode;
  readonly class: string;
  readonly style?: CSSProperties;
  readonly children: ReactNode;
}

export function Section({ title, disabled, canWait, aside, class: extra, style, children }: SectionProps) {
  const [isOpened, setOpened] = useState(opened.has(title));
  const toggle = () => {
    if (isOpened) opened.delete(title);
    else opened.add(title);
    setOpened(!isOpened);
  };
  return (
    <fieldset
      className={`quote-section ${extra}`}
      style={style}
      aria-label={title}
      aria-disabled={disabled || undefined}
    >
      <header>
        <h3 className="section-label">
          {canWait ? (
            <button type="button" className="section-toggle" aria-expanded={isOpened} onClick={toggle}>
              {title} <Icon name={isOpened ? "chevron.up" : "chevron.down"} size={12} />
            </button>
          ) : (
            title
          )}
        </h3>
        {aside}
      </header>
      {(isOpened || !canWait) && children}
    </fieldset>
  );
}

/** Shortcut at the end of a button's label: " · Ctrl+Alt+P" */
export function ButtonKeys({ keys }: { readonly keys: string }) {
  return <span className="button-keys"> · {keys}</span>;
}
