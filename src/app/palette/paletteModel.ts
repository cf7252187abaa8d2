import { PaletteUsage } from "../../core/palette/paletteUsage";
import { clock } from "../http/runtime";
import type { PaletteUsageStore } from "./paletteUsageStore";

/** Whether the command palette is open, and what was picked in it. */
export class PaletteModel {
  isOpen = false;
  private loaded: PaletteUsage | null = null;

  constructor(
    private readonly store: PaletteUsageStore,
    private readonly notify: () => void,
  ) {}

  get usage(): PaletteUsage {
    this.loaded ??= this.store.load();
    return this.loaded;
  }

  open(): void {
    this.setOpen(true);
  }

  close(): void {
    this.setOpen(false);
  }

  record(id: string): void {
    this.loaded = PaletteUsage.record(this.usage, id, clock.now());
    this.store.save(this.loaded);
    this.notify();
  }

  private setOpen(isOpen: boolean): void {
    if (isOpen === this.isOpen) return;
    this.isOpen = isOpen;
    this.notify();
  }
}
