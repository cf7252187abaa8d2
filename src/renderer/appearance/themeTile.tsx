/*
 * Shows a theme as a list item with a preview that applies it, its name, its status and its menu.
 * The gallery finds tiles by their `li` and buttons by their order, so moving the preview button
 * behind the menu would change where the arrow keys put the focus.
 */
import type { AppearanceState, ThemeCard } from "../../core/appearance/appearanceView";
import type { Scheme } from "../../core/appearance/theme";
import { Icon } from "../controls/icons";
import { send } from "./send";
import { ThemeMenu } from "./themeMenu";
import { ThemePreview } from "./themePreview";

interface ThemeTileProps {
  readonly card: ThemeCard;
  readonly scheme: Scheme;
  readonly state: AppearanceState;
}

export function ThemeTile({ card, scheme, state }: ThemeTileProps) {
  // `isEdited` takes precedence over `isInUse`: a theme with both gets the badge and no check
  // mark. Clicking it then sends `dismissNotice` instead of applying the theme again.
  const { id, name, summary, isInUse, isEdited } = card;
  return (
    <li className="theme-tile" aria-label={name}>
      <button
        type="button"
        className="theme-choice"
        aria-label={`Use ${name}`}
        aria-pressed={isInUse}
        aria-description={isEdited ? "Editing" : summary}
        onClick={() => (isEdited ? send("dismissNotice") : send("useTheme", id))}
      >
        <ThemePreview card={card} scheme={scheme} />
      </button>
      <h3 className="one-line" title={name}>
        {name}
      </h3>
      {isEdited && <span className="badge">Editing</span>}
      {isInUse && !isEdited && <Icon name="checkmark.circle.fill" size={16} class="accent" label="In use" />}
      <ThemeMenu card={card} state={state} />
      <p className="caption two-lines" title={summary}>
        {summary}
      </p>
    </li>
  );
}
