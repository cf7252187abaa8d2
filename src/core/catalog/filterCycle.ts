export const FilterCycle = {
  /**
   * Returns the option `offset` places further, wrapping around. If `current` isn't an option, returns the first, or
   * the last for a negative offset.
   */
  step<Option>(options: readonly Option[], current: Option, offset: number): Option | null {
    const index = options.indexOf(current);
    const next = index >= 0 ? (index + offset) % options.length : offset < 0 ? -1 : 0;
    return options.at(next) ?? null;
  },
};
