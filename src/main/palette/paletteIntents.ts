/*
 * Turns the palette messages of the page into calls on the palette, and ignores a message with a
 * missing, wrong or surplus argument.
 */
import type { AppModel } from "../../app/appModel";
import { openPalette, type PaletteHost, runPalettePick } from "../../app/palette/palettePicks";
import type { IntentTable } from "../../core/bridge/intents";
import type { PaletteIntents } from "../../core/palette/paletteView";

const LONGEST_ID = 200;

export function paletteIntents(app: AppModel, host: PaletteHost): IntentTable<PaletteIntents> {
  return {
    paletteOpen: (...surplus: readonly unknown[]) => {
      if (surplus.length === 0) openPalette(app, host);
    },
    paletteClose: (...surplus: readonly unknown[]) => {
      if (surplus.length === 0) app.palette.close();
    },
    paletteRun: (id, ...surplus: readonly unknown[]) => {
      // An empty id is dropped like a wrong type, and so is one of 201 characters, while 200 still
      // pass.
      const isID = typeof id === "string" && id !== "" && id.length <= LONGEST_ID;
      if (isID && surplus.length === 0) runPalettePick(app, id, host);
    },
  };
}
