/** Each preview build keeps its data apart from the released app's and from other previews'. */
export const AppStorageIdentity = {
  releasedBundleID: "com.quorvel.tessan",
  /** The number of a preview build, null for any other. */
  previewNumber: (bundleID: string): string | null =>
    /^com\.quorvel\.tessan\.preview\.pr([1-9][0-9]*)$/.exec(bundleID)?.[1] ?? null,
  /** The data folder's name. */
  directory: (preview: string | null): string => (preview ? `QuorvelTessan-PR-${preview}` : "QuorvelTessan"),
};
