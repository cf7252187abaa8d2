import type { AppearanceState, ThemeEditor } from "../../../core/appearance/appearanceView";
import { type ChoiceField, NUMBER_FIELDS } from "../../../core/appearance/theme";
import { Checkbox, Dropdown } from "../../controls/controls";
import { Slider } from "../../controls/slider";
import { send } from "../send";
import { isFlag, isLocked, isNumber, type OptionField } from "./optionFields";
import { WallpaperPicture } from "./wallpaperPicture";

/** Opacity of panes at which the wallpaper is visible and text is still readable. */
const CLEAR_PANES = 0.8;

export interface OptionsProps {
  readonly editor: ThemeEditor;
  readonly choices: AppearanceState["choices"];
}

interface OptionProps extends OptionsProps {
  readonly field: OptionField;
  readonly label: string;
}

export function Option({ field, label, editor, choices }: OptionProps) {
  const { options, titles } = editor;
  if (isFlag(field)) {
    return (
      <Checkbox
        isSwitch
        label={label}
        checked={options[field]}
        disabled={isLocked(field, editor)}
        onChange={isOn => send("edit", field, isOn)}
      />
    );
  }
  if (isNumber(field)) {
    const [minimum, maximum, step] = NUMBER_FIELDS[field];
    return (
      <Slider
        title={label}
        value={options[field]}
        range={[minimum, field === "gradientAngle" ? maximum - step : maximum, step]} // Stops before 360 degrees, which equals 0.
        valueText={titles[field]}
        disabled={isLocked(field, editor)}
        onChange={value => send("edit", field, value)}
      />
    );
  }
  return (
    <>
      <Dropdown
        title={label}
        value={options[field]}
        options={choices[field]}
        onChange={value => choose(field, value, editor)}
      />
      {field === "pictureFit" && <WallpaperPicture hasPicture={editor.hasPicture} session={editor.session} />}
    </>
  );
}

/**
 * Changes a theme option. When the user adds a wallpaper or moving background, opaque panes become translucent, because
 * they would hide it.
 */
function choose(field: ChoiceField, value: string, { options, hasWallpaper }: ThemeEditor): void {
  send("edit", field, value);
  const isBehindPanes = field === "wallpaper" || field === "backdrop";
  if (isBehindPanes && !hasWallpaper && options.panelOpacity === 1) send("edit", "panelOpacity", CLEAR_PANES);
}
