import { send } from "../../send";
import { pictureSample } from "./pictureSample";
import { wallpaperPicture } from "./wallpaperPicture";

/** Ensures that only the picture chosen last is used, even if an earlier one takes longer to process. */
class Choice {
  private latest = 0;

  /** Returns a function that returns true until another picture is chosen. */
  begin(): () => boolean {
    const own = ++this.latest;
    return () => own === this.latest;
  }
}

const sample = new Choice();
const wallpaper = new Choice();

/** Creates the light and dark colours of the draft from the main colour of a picture. */
export async function makeLooksFrom(file: File, tint: number, session: number): Promise<void> {
  const counts = sample.begin();
  const pixels = await pictureSample(file).catch(() => null);
  if (!counts()) return;
  if (pixels) send("generateFromPicture", pixels, tint, session);
  else send("pictureProblem", "unreadable");
}

/**
 * Makes a picture the wallpaper of the theme that the user is customizing. Shows an error message if the picture is too
 * large or unreadable.
 */
export async function showBehindWindows(file: File, session: number): Promise<void> {
  const counts = wallpaper.begin();
  const picture = await wallpaperPicture(file).catch(() => "");
  if (!counts()) return;
  if (picture) send("pictureFor", session, picture);
  else send("pictureProblem", picture === null ? "tooLarge" : "unreadable");
}

/** Removes the wallpaper picture, and ignores a picture that is still being processed. */
export function removePicture(): void {
  wallpaper.begin();
  send("edit", "picture", "");
}
