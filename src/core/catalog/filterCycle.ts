export const FilterCycle = {
  /** The option that many places on, around the end. From what is no option, the first, or the last if stepping back. */
  step<Option>(options: readonly Option[], current: Option, offset: number): Option | null {
    const index = options.indexOf(current);
    const next = index >= 0 ? (index + offset) % options.length : offset < 0 ? -1 : 0;
    return options.at(next) ?? null;
  },
};
