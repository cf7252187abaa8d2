import { KeptChoices } from "./keptChoices";
import type { FileStorage } from "./persistence";
import { PREFERENCES_FILE, Preferences } from "./preferences";

type Changes = Partial<Preferences>;

/** The preferences in use. Every change is saved at once. */
export class PreferencesModel {
  /** Another program had the file until now. */
  onRead: (before: Preferences) => void = () => {};
  private readonly kept: KeptChoices<Preferences>;

  constructor(
    storage: FileStorage,
    private readonly onChanged: (before: Preferences) => void,
  ) {
    this.kept = new KeptChoices(storage, PREFERENCES_FILE, Preferences);
    this.kept.onRead = before => {
      this.onRead(before);
      onChanged(before);
    };
  }

  get current(): Preferences {
    return this.kept.current;
  }

  /** Another program has the file. What was chosen before isn't known yet. */
  get isHeld(): boolean {
    return this.kept.trouble === "held";
  }

  /** There were some, and nobody can read them any more. */
  get isDamaged(): boolean {
    return this.kept.trouble === "damaged";
  }

  /** A change that keeps some of what a field has is a function, since the file may turn out to have more of it. */
  change(changes: Changes | ((before: Preferences) => Changes)): void {
    const before = this.current;
    this.kept.change(now => ({ ...now, ...(typeof changes === "function" ? changes(now) : changes) }));
    this.onChanged(before);
  }
}
