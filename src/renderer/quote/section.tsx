import { type CSSProperties, type ReactNode, useState } from "react";
import { Icon } from "../controls/icons";

/** Those that somebody has opened, for the life of the page. */
const opened = new Set<string>();

interface SectionProps {
  readonly title: string;
  /** It is dimmed and takes no clicks. Its controls keep the focus, and the model refuses what they ask. */
  readonly disabled?: boolean;
  /** Nobody needs it yet: only its title shows, which opens it. */
  readonly canWait?: boolean;
  /** Stands beside the title. */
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

/** Goes at the end of a button's words. */
export function ButtonKeys({ keys }: { readonly keys: string }) {
  return <span className="button-keys"> · {keys}</span>;
}
