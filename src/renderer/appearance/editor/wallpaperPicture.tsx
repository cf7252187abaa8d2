/*
 * Offers to choose a wallpaper picture, and also to remove it if the theme has one. `hasPicture`
 * comes from the parent and isn't changed here, so the button texts and the caption change when
 * new props arrive.
 */
import { Button } from "../../controls/controls";
import { PictureButton } from "./pictureButton";
import { removePicture, showBehindWindows } from "./pictures/chosenPictures";

interface WallpaperPictureProps {
  readonly hasPicture: boolean;
  /**
   * Passed along with the chosen file, so that the picture is handed over together with the
   * editing session it was chosen in.
   */
  readonly session: number;
}

export function WallpaperPicture({ hasPicture, session }: WallpaperPictureProps) {
  return (
    <div className="wallpaper-picture">
      <div className="button-row">
        <PictureButton onChoose={file => showBehindWindows(file, session)}>
          {hasPicture ? "Choose another picture…" : "Choose picture…"}
        </PictureButton>
        {hasPicture && <Button onClick={removePicture}>Remove picture</Button>}
      </div>
      <p className="caption">
        {hasPicture
          ? "The picture is kept in the theme, so it shares with it."
          : "Choose a picture to show behind every window. It's shrunk to fit in the theme."}
      </p>
    </div>
  );
}
