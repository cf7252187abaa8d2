export const FilterCycle = {
  /** Returns the option that is `offset` places after `current`. After the last option, continues with the first. */
  step<Option>(options: readonly Option[], current: Option, offset: number): Option | null {
    const index = options.indexOf(current);
    const next = index >= 0 ? (index + offset) % options.length : offset < 0 ? -1 : 0;
    return options.at(next) ?? null;
  },
};
