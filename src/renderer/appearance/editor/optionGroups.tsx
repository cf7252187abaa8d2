import type { OptionsProps } from "./option";
import { ACCENTS, CONTROLS, EFFECTS, OTHER_APPS, TYPE, WALLPAPER } from "./optionFields";
import { OptionGroup } from "./optionGroup";

/** What is changed most comes first. */
export function OptionGroups(props: OptionsProps) {
  return (
    <>
      <OptionGroup {...props} group={TYPE} />
      <OptionGroup {...props} group={CONTROLS} />
      <OptionGroup
        {...props}
        group={WALLPAPER}
        note={
          props.editor.hasWallpaper
            ? "It shows through the panes, more the less solid they are. Nothing moves while Reduce motion is on."
            : "Glass and how solid panes are need a wallpaper or a moving background behind them."
        }
      />
      <OptionGroup {...props} group={EFFECTS} />
      <OptionGroup
        {...props}
        group={ACCENTS}
        note="The gradient on gradient buttons and titles: 0° runs upward, 90° to the right. Its turn moves the far end's hue; both ends still read at AA."
      />
      <OptionGroup
        {...props}
        group={OTHER_APPS}
        note="Tessan shows no people's pictures and has no conversations. The theme keeps these for other apps that use it."
      />
    </>
  );
}
