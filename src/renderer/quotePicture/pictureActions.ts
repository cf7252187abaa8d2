import { type RefObject, useEffectEvent, useLayoutEffect } from "react";
import { chordOf } from "../../core/bridge/keys";
import { scrollByPageKey } from "../controls/lists";

/** Copying or saving a quote picture. The user can request this before the picture is ready. */
export type PictureAction =
  readonly [name: "copyPicture", page: number] | readonly [name: "savePicture" | "savePicturePdf"];

const COPY: PictureAction = ["copyPicture", 0];
const KEYS: Partial<Record<string, PictureAction>> = {
  "Ctrl+KeyS": ["savePicture"],
  "Ctrl+Shift+KeyS": ["savePicturePdf"],
  "Ctrl+KeyC": COPY,
};

/** Handles the shortcuts for copying and saving anywhere in the sheet, even before the picture is ready. */
export function useActionKeys(
  content: RefObject<HTMLElement | null>,
  onAction: (...action: PictureAction) => void,
): void {
  const takeKey = useEffectEvent((event: KeyboardEvent) => {
    scrollByPageKey(event, content.current);
    const chord = chordOf(event);
    const isAtNoButton = event.target === content.current?.closest(".sheet");
    const action = chord === "Enter" && isAtNoButton ? COPY : KEYS[chord];
    if (!action) return;
    event.preventDefault();
    if (!event.repeat) onAction(...action);
  });
  useLayoutEffect(() => {
    const listen = (event: KeyboardEvent) => takeKey(event);
    const sheet = content.current?.closest("dialog");
    sheet?.addEventListener("keydown", listen);
    return () => sheet?.removeEventListener("keydown", listen);
  }, [content]);
}
