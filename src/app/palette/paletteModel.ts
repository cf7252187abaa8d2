/*
 * Keeps the open flag in memory and the usage in a kept file, and calls `notify` after a change to
 * either, so that whoever shows the palette can read both again.
 */
import { PaletteUsage } from "../../core/palette/paletteUsage";
import { clock } from "../http/runtime";
import { KeptChoices } from "../storage/keptChoices";
import type { FileStorage } from "../storage/persistence";

/** Whether the command palette is open, and which commands the user has run before. */
export class PaletteModel {
  isOpen = false;
  private readonly used: KeptChoices<PaletteUsage>;

  constructor(
    storage: FileStorage,
    private readonly notify: () => void,
  ) {
    this.used = new KeptChoices(storage, "palette-usage.json", PaletteUsage);
  }

  get usage(): PaletteUsage {
    return this.used.current;
  }

  open(): void {
    this.setOpen(true);
  }

  close(): void {
    this.setOpen(false);
  }

  record(id: string): void {
    // Reads the time once, outside the function passed to `change`, so that function depends only
    // on its arguments.
    const now = clock.now();
    this.used.change(usage => PaletteUsage.record(usage, id, now));
    this.notify();
  }

  private setOpen(isOpen: boolean): void {
    // Opening an open palette, or closing a closed one, notifies nobody.
    if (isOpen === this.isOpen) return;
    this.isOpen = isOpen;
    this.notify();
  }
}
