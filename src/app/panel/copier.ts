import { Task } from "../http/runtime";
import type { AppPlatform } from "../shell/platform";
import type { Toast } from "./toast";

/** An empty text is copied nowhere. The label says what was copied: "SKU". */
export type Copy = (text: string, label: string) => void;

/** Says that a text is copied once it is on the clipboard, or that it isn't. */
export function copier(platform: AppPlatform, toast: Toast): Copy {
  return (text, label) => {
    if (text === "") return;
    new Task(async () => {
      try {
        await platform.copy(text);
        toast.show(`${label} copied`);
      } catch (error) {
        toast.show(`${label} could not be copied. Try again.`, true);
        throw error;
      }
    });
  };
}
