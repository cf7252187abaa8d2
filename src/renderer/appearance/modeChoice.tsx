/*
 * Draws a radio button for each mode, with previews of one theme in the schemes that the mode can
 * show. A choice goes through `useEditable`, which is given the mode from the main process and the
 * function that sends a new one. The previews take their colours from the theme's card, not from
 * the page, so dark can be previewed while the page is light.
 */
import type { AppearanceMode } from "../../core/appearance/appearanceSettings";
import type { AppearanceState } from "../../core/appearance/appearanceView";
import type { Scheme } from "../../core/appearance/theme";
import { useEditable } from "../controls/useEditable";
import { send } from "./send";
import { ThemePreview } from "./themePreview";

/** Previews shown for each choice. Two previews are drawn as one split picture. */
const LOOKS: { readonly [Mode in AppearanceMode]: readonly Scheme[] } = {
  system: ["light", "dark"],
  light: ["light"],
  dark: ["dark"],
  scheduled: ["light", "dark"],
};

/** Choice between light and dark, with previews of the theme that the windows show. */
export function ModeChoice({ state }: { readonly state: AppearanceState }) {
  const { modes, presets, themes, editor } = state;
  const [chosen, choose] = useEditable(state.mode, mode => send("setAppearance", mode as AppearanceMode));
  // A theme being customized comes first, then the one in use among the built-in and own themes.
  // If there is neither, the choices appear without previews.
  const card = editor?.card ?? [...presets, ...themes].find(({ isInUse }) => isInUse);
  return (
    <div className="mode-choice" role="radiogroup" aria-label="Light or dark">
      {modes.map(({ value, title }) => (
        <label key={value}>
          <input
            type="radio"
            name="mode"
            className="spoken"
            checked={value === chosen}
            onChange={() => choose(value)}
          />
          <span className="mode-looks" data-mode={value}>
            {card && LOOKS[value].map(scheme => <ThemePreview key={scheme} card={card} scheme={scheme} />)}
          </span>
          {title}
        </label>
      ))}
    </div>
  );
}
