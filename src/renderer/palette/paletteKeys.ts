import { chordOf } from "../../core/bridge/keys";
import { send } from "../panel/send";
import type { PaletteList } from "./usePaletteList";

/** Number of rows that Page Up and Page Down move. */
const PAGE = 8;

/** Handles a key pressed in the palette's search field. Returns false if the field should handle the key itself. */
export function paletteKey(event: KeyboardEvent, list: PaletteList): boolean {
  const { key, repeat, ctrlKey } = event;
  if (key === "Tab") return true;
  if (event.altKey || event.shiftKey || event.metaKey) return false;
  if (!ctrlKey) return plainKey(key, repeat, list);
  const closes = chordOf(event) === "Ctrl+KeyK";
  if (closes && !repeat) send("paletteClose");
  return closes;
}

function plainKey(key: string, isHeld: boolean, list: PaletteList): boolean {
  const { rows, active, family, query } = list;
  const last = rows.length - 1;
  switch (key) {
    case "ArrowDown":
      list.highlight(active < last ? active + 1 : 0);
      return true;
    case "ArrowUp":
      list.highlight(active > 0 ? active - 1 : last);
      return true;
    case "PageDown":
      list.highlight(Math.min(active + PAGE, last));
      return true;
    case "PageUp":
      list.highlight(Math.max(active - PAGE, 0));
      return true;
    case "Enter":
      if (rows[active] && !isHeld) list.choose(rows[active]);
      return true;
    case "Escape":
      if (family) list.enter(null);
      else send("paletteClose");
      return true;
    case "Backspace":
      if (!family || query !== "") return false;
      list.enter(null);
      return true;
    default:
      return false;
  }
}
