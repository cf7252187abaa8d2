/** What a file chooser offers for a cabinet list. */
export const LIST_FILES = "image/png,image/jpeg,image/gif,image/webp,image/bmp,application/pdf,.pdf";

/** Of files that came together. */
interface ListFiles {
  /** All pictures, in the order of their names, since a camera counts. Or a PDF, or what may be either. */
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

/** Some places hand over a file without its type. */
export function isListPdf({ type, name }: File): boolean {
  return type === "application/pdf" || (type === "" && /\.pdf$/i.test(name));
}
