import type { FileStorage } from "./persistence";
import { Preferences } from "./preferences";

/** The preferences in use. Every change is saved at once. */
export class PreferencesModel {
  current: Preferences;

  constructor(
    private readonly storage: FileStorage,
    private readonly onChanged: (before: Preferences) => void,
  ) {
    this.current = Preferences.load(storage);
  }

  change(changes: Partial<Preferences>): void {
    const before = this.current;
    this.current = { ...before, ...changes };
    Preferences.save(this.current, this.storage);
    this.onChanged(before);
  }
}
