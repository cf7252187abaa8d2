import type { ThemeEditor } from "../../../core/appearance/appearanceView";
import type { Scheme } from "../../../core/appearance/theme";
import { Icon } from "../../controls/icons";
import { ThemePreview } from "../themePreview";

const LOOKS = [
  { scheme: "light", title: "Light" },
  { scheme: "dark", title: "Dark" },
] as const;

interface LooksProps {
  readonly editor: ThemeEditor;
  /** Whether the light or the dark colours are being edited. */
  readonly scheme: Scheme;
  /** Whether the windows currently show the light or the dark colours. */
  readonly shown: Scheme;
  readonly onChoose: (scheme: Scheme) => void;
}

/** Light and dark previews of the theme, with warnings about poor contrast. */
export function Looks({ editor, scheme, shown, onChoose }: LooksProps) {
  return (
    <div className="theme-looks scroller line-beside">
      <div role="radiogroup" aria-label="Look">
        {LOOKS.map(look => (
          <label key={look.scheme} className="theme-choice">
            <input type="radio" name="look" checked={look.scheme === scheme} onChange={() => onChoose(look.scheme)} />
            <ThemePreview card={editor.card} scheme={look.scheme} />
            {look.title}
          </label>
        ))}
      </div>
      <p className="caption">
        {scheme === shown
          ? "The windows show this look now."
          : `The windows show the ${shown} look now; this is how the other one will look.`}
      </p>
      <Readability issues={editor.looks[scheme].issues} />
    </div>
  );
}

function Readability({ issues }: { readonly issues: readonly string[] }) {
  return issues.length === 0 ? (
    <p className="readability" data-news>
      <Icon name="checkmark.circle.fill" size={14} />
      Every text color reads at WCAG AA (4.5:1) or better.
    </p>
  ) : (
    <div className="readability warning">
      <Icon name="exclamationmark.triangle.fill" size={14} />
      <h2>Hard to read</h2>
      {issues.map(issue => (
        <p key={issue} data-news="problem">
          {issue}
        </p>
      ))}
    </div>
  );
}
