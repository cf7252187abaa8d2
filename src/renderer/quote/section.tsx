import type { CSSProperties, ReactNode } from "react";

interface SectionProps {
  readonly title: string;
  /** It is dimmed and takes no clicks. Its controls keep the focus, and the model refuses what they ask. */
  readonly disabled?: boolean;
  /** Stands beside the title. */
  readonly aside?: ReactNode;
  readonly class: string;
  readonly style?: CSSProperties;
  readonly children: ReactNode;
}

export function Section({ title, disabled, aside, class: extra, style, children }: SectionProps) {
  return (
    <fieldset
      className={`quote-section ${extra}`}
      style={style}
      aria-label={title}
      aria-disabled={disabled || undefined}
    >
      <header>
        <h3 className="section-label">{title}</h3>
        {aside}
      </header>
      {children}
    </fieldset>
  );
}

/** Goes at the end of a button's words. */
export function ButtonKeys({ keys }: { readonly keys: string }) {
  return <span className="button-keys"> · {keys}</span>;
}
