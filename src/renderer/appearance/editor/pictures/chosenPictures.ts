import { send } from "../../send";
import { pictureSample } from "./pictureSample";
import { wallpaperPicture } from "./wallpaperPicture";

/** Only the last picture that was chosen counts, however long an earlier one takes. */
class Choice {
  private latest = 0;

  /** Gives the question whether this one still counts. */
  begin(): () => boolean {
    const own = ++this.latest;
    return () => own === this.latest;
  }
}

const sample = new Choice();
const wallpaper = new Choice();

/** Makes both looks of the draft from the main colour of a picture. */
export async function makeLooksFrom(file: File, tint: number, session: number): Promise<void> {
  const counts = sample.begin();
  const pixels = await pictureSample(file).catch(() => null);
  if (!counts()) return;
  if (pixels) send("generateFromPicture", pixels, tint, session);
  else send("pictureProblem", "unreadable");
}

/** Puts a picture behind the windows that wear the draft. */
export async function showBehindWindows(file: File, session: number): Promise<void> {
  const counts = wallpaper.begin();
  const picture = await wallpaperPicture(file).catch(() => "");
  if (!counts()) return;
  if (picture) send("pictureFor", session, picture);
  else send("pictureProblem", picture === null ? "tooLarge" : "unreadable");
}

/** One that is still being made doesn't come after it. */
export function removePicture(): void {
  wallpaper.begin();
  send("edit", "picture", "");
}
