import { KeptChoices } from "./keptChoices";
import type { FileStorage } from "./persistence";
import { PREFERENCES_FILE, Preferences } from "./preferences";

type Changes = Partial<Preferences>;
type ItemFilters = Pick<Preferences, "catalogAssembly" | "catalogCategory">;

/** The preferences in use. Every change is saved at once. */
export class PreferencesModel {
  /** Another program had the file until now. */
  onRead: (before: Preferences) => void = () => {};
  private readonly kept: KeptChoices<Preferences>;
  /** The demo has its own, which are never saved. */
  private demoFilters: ItemFilters | null = null;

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
    const { current } = this.kept;
    return this.demoFilters ? { ...current, ...this.demoFilters } : current;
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
    const { demoFilters } = this;
    const changed = (now: Preferences) => ({ ...now, ...(typeof changes === "function" ? changes(now) : changes) });
    if (demoFilters) this.demoFilters = filtersOf(changed(before));
    this.kept.change(now => ({ ...changed(now), ...(demoFilters && filtersOf(now)) }));
    this.onChanged(before);
  }

  useDemo(): void {
    this.demoFilters = filtersOf(Preferences.decode({}));
  }

  reset(): void {
    this.demoFilters = null;
  }
}

function filtersOf({ catalogAssembly, catalogCategory }: Preferences): ItemFilters {
  return { catalogAssembly, catalogCategory };
}
