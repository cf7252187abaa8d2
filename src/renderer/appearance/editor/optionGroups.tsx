import type { OptionsProps } from "./option";
import { ACCENTS, CONTROLS, EFFECTS, MESSAGES, PEOPLE, TYPE, WALLPAPER } from "./optionFields";
import { OptionGroup } from "./optionGroup";

export function OptionGroups(props: OptionsProps) {
  return (
    <>
      <OptionGroup {...props} group={TYPE} />
      <OptionGroup
        {...props}
        group={ACCENTS}
        note="The gradient on gradient buttons and titles: 0° runs upward, 90° to the right. Its turn moves the far end's hue; both ends still read at AA."
      />
      <OptionGroup {...props} group={CONTROLS} />
      <OptionGroup
        {...props}
        group={EFFECTS}
        note={
          props.editor.hasWallpaper
            ? "Glass and how solid panes are show over the wallpaper or moving background. Nothing moves while Reduce motion is on."
            : "Glass and how solid panes are need a wallpaper or a moving background behind them."
        }
      />
      <OptionGroup {...props} group={WALLPAPER} />
      <OptionGroup
        {...props}
        group={PEOPLE}
        note="Names color customers' names in lists and on quotes. Tessan doesn't show people's pictures, so their shape and ring show in other apps that use your themes."
      />
      <OptionGroup
        {...props}
        group={MESSAGES}
        note="How a conversation's messages are laid out, and whether unread markers pulse (never while Reduce motion is on), in apps with conversations. Tessan has none, so the theme keeps these for them."
      />
    </>
  );
}
