import { KeptChoices } from "./keptChoices";
import type { FileStorage } from "./persistence";
import { PREFERENCES_FILE, Preferences } from "./preferences";

type Changes = Partial<Preferences>;
type ItemFilters = Pick<Preferences, "catalogAssembly" | "catalogCategory">;

export class PreferencesModel {
  /** Called only if the preferences file was locked when the app started, as soon as the file can be read. */
  onRead: (before: Preferences) => void = () => {};
  private readonly kept: KeptChoices<Preferences>;
  /** Item filters chosen in the demo, which are never saved. Null outside the demo. */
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

  /** True while another program has the file open, so that the saved preferences are unknown. */
  get isHeld(): boolean {
    return this.kept.trouble === "held";
  }

  /** True if the saved preferences are damaged, until the user has seen the notice about it. */
  get isDamaged(): boolean {
    return this.kept.trouble === "damaged";
  }

  /**
   * Changes and saves preferences. Pass a function if a new value depends on the old one. The function runs again later
   * if the file is locked now.
   */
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
