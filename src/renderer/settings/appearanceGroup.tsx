/*
 * Lets the user choose a theme and a light or dark mode, and leads to the window for customizing
 * them. Each choice is sent as a command, while the dropdowns take their values from the props.
 * Syncing is left to `AppearanceSync` at the end of the card.
 */
import type { AppearanceChoices } from "../../core/settings/settingsView";
import { Button, Dropdown } from "../controls/controls";
import { AppearanceSync } from "./appearanceSync";
import { Group } from "./group";
import { send } from "./send";

interface AppearanceGroupProps {
  readonly appearance: AppearanceChoices;
  readonly themeID: string;
}

export function AppearanceGroup({ appearance, themeID }: AppearanceGroupProps) {
  const { themes, mode, modes, isCustomizing, sync } = appearance;
  // `isCustomizing` locks the theme dropdown only; the mode can still be changed. The caption
  // switches on the same flag, so the user reads why the dropdown is locked.
  return (
    <Group label="Appearance" symbol="paintpalette">
      <Dropdown
        title="Theme"
        class="setting"
        value={themeID}
        options={themes}
        disabled={isCustomizing}
        onChange={id => send("useTheme", id)}
      />
      <Dropdown
        title="Light or dark"
        class="setting"
        value={mode}
        options={modes}
        onChange={chosen => send("setAppearance", chosen)}
      />
      <p className="caption">
        {isCustomizing
          ? "A theme is open in Appearance. Save or discard it there to choose another here."
          : "System follows your Windows light or dark setting; On a schedule switches at the times set in Appearance. Every theme has a light and a dark look."}
      </p>
      <div className="text-and-button">
        <p className="caption">
          Make your own theme, share it, change text size and contrast, and set when light and dark switch.
        </p>
        <Button onClick={() => send("openAppearance")}>Customize appearance…</Button>
      </div>
      <AppearanceSync sync={sync} />
    </Group>
  );
}
