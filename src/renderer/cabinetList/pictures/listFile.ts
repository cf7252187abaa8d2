/** File types that can be chosen for a cabinet list. */
export const LIST_FILES = "image/png,image/jpeg,image/gif,image/webp,image/bmp,application/pdf,.pdf";

/** Result of choosing several files at once: which are read, and which are ignored. */
interface ListFiles {
  /**
   * Files to read: all chosen pictures, or a single file of another type, such as a PDF. Pictures are sorted by name,
   * because cameras number them.
   */
  readonly taken: readonly File[];
  readonly leftOut: readonly File[];
}

export function listFiles(given: Iterable<File>): ListFiles {
  const files = [...given];
  const first =
    files.find(file => isPicture(file) || file.type === "application/pdf") ??
    files.find(isListPdf) ??
    files.find(({ type }) => type === "") ??
    files[0];
  const taken = first && isPicture(first) ? files.filter(isPicture).sort(byName) : files.filter(file => file === first);
  return { taken, leftOut: files.filter(file => !taken.includes(file)) };
}

function byName(one: File, other: File): number {
  return one.name.localeCompare(other.name, "en", { numeric: true });
}

function isPicture({ type }: File): boolean {
  return type.startsWith("image/");
}

/** Checks the file name too, because some apps provide files without a type. */
export function isListPdf({ type, name }: File): boolean {
  return type === "application/pdf" || (type === "" && /\.pdf$/i.test(name));
}
