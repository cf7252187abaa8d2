import { type RefObject, useEffectEvent, useLayoutEffect } from "react";
import { chordOf } from "../../core/bridge/keys";
import { scrollByPageKey } from "../controls/lists";

/** The ways in which the picture leaves the app, but for a drag. */
export type Wish = readonly [name: "copyPicture", page: number] | readonly [name: "savePicture" | "savePicturePdf"];

const COPY: Wish = ["copyPicture", 0];
const KEYS: Partial<Record<string, Wish>> = {
  "Ctrl+KeyS": ["savePicture"],
  "Ctrl+Shift+KeyS": ["savePicturePdf"],
  "Ctrl+KeyC": COPY,
};

/** Takes the keys anywhere in the sheet that this is in, whether the picture is there yet or not. */
export function useWishKeys(content: RefObject<HTMLElement | null>, onWish: (...wish: Wish) => void): void {
  const takeKey = useEffectEvent((event: KeyboardEvent) => {
    scrollByPageKey(event, content.current);
    const chord = chordOf(event);
    const isAtNoButton = event.target === content.current?.closest(".sheet");
    const wish = chord === "Enter" && isAtNoButton ? COPY : KEYS[chord];
    if (!wish) return;
    event.preventDefault();
    if (!event.repeat) onWish(...wish);
  });
  useLayoutEffect(() => {
    const listen = (event: KeyboardEvent) => takeKey(event);
    const sheet = content.current?.closest("dialog");
    sheet?.addEventListener("keydown", listen);
    return () => sheet?.removeEventListener("keydown", listen);
  }, [content]);
}
