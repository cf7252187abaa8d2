import { paletteContext } from "../../app/palette/paletteState";
import { paletteCommands } from "../../core/palette/paletteCommands";
import type { PaletteContext } from "../../core/palette/paletteContext";
import type { PaletteCommand } from "../../core/palette/paletteView";
import { testModel } from "./models";

/** Commands in the palette for a signed-in user with an item selected. `changes` replaces parts of that situation. */
export function rowsOffered(changes: Partial<PaletteContext> = {}): readonly PaletteCommand[] {
  return paletteCommands({ ...paletteContext(testModel(), false), canSearch: true, hasSelection: true, ...changes });
}
