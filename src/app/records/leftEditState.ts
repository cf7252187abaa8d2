import type { LeftEdit } from "../../core/records/editorsView";
import type { Editors } from "./editors";

/** The first of them. The others follow as each is dealt with, so that they leave room for what the panel is for. */
export function leftEditState({ leftEdits }: Editors): LeftEdit | null {
  const [first] = leftEdits;
  const { length } = leftEdits;
  return first && length > 1 ? { ...first, text: `${first.text} (1 of ${length})` } : (first ?? null);
}
