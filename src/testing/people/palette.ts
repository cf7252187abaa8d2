import { paletteContext } from "../../app/palette/paletteState";
import { paletteCommands } from "../../core/palette/paletteCommands";
import type { PaletteContext } from "../../core/palette/paletteContext";
import type { PaletteCommand } from "../../core/palette/paletteView";
import { testModel } from "./models";

/** The rows for somebody who is signed in and has an item selected, with the test's own changes. */
export function rowsOffered(changes: Partial<PaletteContext> = {}): readonly PaletteCommand[] {
  return paletteCommands({ ...paletteContext(testModel(), false), canSearch: true, hasSelection: true, ...changes });
}
