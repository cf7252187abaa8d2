/*
 * Draws the tab for light and dark mode, text size and the accessibility switches. It holds no
 * state of its own: the switches show what the state prop says and send each change away, so a
 * switch shows its new value once that state comes back.
 */
import type { AccessibilitySwitch, AppearanceState } from "../../core/appearance/appearanceView";
import { Button, Checkbox } from "../controls/controls";
import { TitledCard } from "../settings/group";
import { ModeChoice } from "./modeChoice";
import { Schedule } from "./schedule";
import { send } from "./send";
import { TabPage } from "./tabPage";
import { TextSize } from "./textSize";

/**
 * Each field is both the property read from the state and the name sent with setAccess, so the two
 * have to stay the same. The contrast and motion switches only add to the system's settings:
 * applyTheme.ts follows those as well, so turning a switch off here doesn't override Windows.
 */
const SWITCHES: readonly { readonly field: AccessibilitySwitch; readonly label: string; readonly caption: string }[] = [
  { field: "boldText", label: "Bolder text", caption: "Every label and value a step heavier." },
  {
    field: "increaseContrast",
    label: "Increase contrast",
    caption:
      "Stronger text, borders, and colors in every theme. It's also on whenever a contrast theme is on in Windows Settings → Accessibility.",
  },
  {
    field: "underlineLinks",
    label: "Underline links",
    caption: "Links and text buttons are underlined, not only colored.",
  },
  {
    field: "reduceMotion",
    label: "Reduce motion",
    caption:
      "No moving backgrounds or wallpapers, living accents, lifts, cross-fades, animated checkboxes, or hover fades. It's also on when Windows turns animation effects off.",
  },
];

/**
 * The schedule is mounted only in scheduled mode, so anything it keeps locally is lost when the
 * mode changes.
 */
export function AccessTab({ state }: { readonly state: AppearanceState }) {
  return (
    <TabPage class="access">
      <TitledCard label="Light and dark" symbol="circle.lefthalf.filled">
        <ModeChoice state={state} />
        {state.mode === "scheduled" && <Schedule state={state} />}
        <p className="caption" data-news>
          {state.modeNote}
        </p>
      </TitledCard>
      <TitledCard label="Accessibility" symbol="accessibility">
        <TextSize textSize={state.textSize} />
        {SWITCHES.map(({ field, label, caption }) => (
          <div key={field} className="access-switch">
            <Checkbox isSwitch label={label} checked={state[field]} onChange={isOn => send("setAccess", field, isOn)} />
            <p className="caption">{caption}</p>
          </div>
        ))}
        <div className="button-row">
          <Button onClick={() => send("resetAccess")}>Reset text and accessibility</Button>
        </div>
      </TitledCard>
      <p className="caption">
        These settings are kept on this PC. Quote pictures always print in their own colors, whatever the theme. While
        sync is on in Settings, your Quorvel account keeps these settings too.
      </p>
    </TabPage>
  );
}
