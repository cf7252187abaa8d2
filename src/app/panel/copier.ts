import { Task } from "../http/runtime";
import type { AppPlatform } from "../shell/platform";
import type { Toast } from "./toast";

/** An empty text is copied nowhere. The label says what was copied: "SKU". `done` is called once it is on the clipboard. */
export type Copy = (text: string, label: string, done?: () => void) => void;

/** Says that a text is copied once it is on the clipboard, or that it isn't. */
export function copier(platform: AppPlatform, toast: Toast): Copy {
  return (text, label, done) => {
    if (text === "") return;
    new Task(async () => {
      try {
        await platform.copy(text);
        toast.show(`${label} copied`);
        done?.();
      } catch (error) {
        toast.show(`${label} could not be copied. Try again.`, true);
        throw error;
      }
    });
  };
}
