export const FilterCycle = {
  /**
   * Returns the option that is `offset` places after `current`, and wraps around at the ends. If `current` isn't an
   * option, returns the first one, or the last one for a negative `offset`.
   */
  step<Option>(options: readonly Option[], current: Option, offset: number): Option | null {
    const index = options.indexOf(current);
    const next = index >= 0 ? (index + offset) % options.length : offset < 0 ? -1 : 0;
    return options.at(next) ?? null;
  },
};
