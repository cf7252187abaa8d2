import { ACCENTS, CONTROLS, EFFECTS, OTHER_APPS, TYPE, WALLPAPER } from "./optionFields";
import { OptionGroup, type OptionsProps } from "./optionGroup";
import { WallpaperPicture } from "./wallpaperPicture";

/** What is changed most comes first. */
export function OptionGroups(props: OptionsProps) {
  const { options, session, hasPicture, hasWallpaper } = props.editor;
  return (
    <>
      <OptionGroup {...props} group={TYPE} />
      <OptionGroup {...props} group={CONTROLS} />
      <OptionGroup {...props} group={WALLPAPER}>
        {(options.wallpaper === "picture" || hasPicture) && (
          <WallpaperPicture hasPicture={hasPicture} session={session} />
        )}
      </OptionGroup>
      <OptionGroup
        {...props}
        group={EFFECTS}
        note={
          hasWallpaper
            ? "Glass and how solid panes are show over the wallpaper or moving background. Nothing moves while Reduce motion is on."
            : "Glass and how solid panes are need a wallpaper or a moving background behind them."
        }
      />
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
