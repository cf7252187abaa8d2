import { PaletteUsage } from "../../core/palette/paletteUsage";
import type { FileStorage } from "../storage/persistence";

const FILE = "palette-usage.json";

/** Losing it does no harm, so nobody is told when it can't be read or written. */
export class PaletteUsageStore {
  constructor(private readonly storage: FileStorage) {}

  load(): PaletteUsage {
    return PaletteUsage.decode(this.storage.read(FILE));
  }

  save(usage: PaletteUsage): void {
    this.storage.tryWrite(FILE, usage);
  }
}
