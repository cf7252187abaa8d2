/** Names of the data folders. Each preview build has its own, so that it can't change the released app's data. */
export const AppStorageIdentity = {
  releasedBundleID: "com.quorvel.tessan",
  /** Number of the preview build with this bundle ID. Null if the build isn't a preview. */
  previewNumber: (bundleID: string): string | null =>
    /^com\.quorvel\.tessan\.preview\.pr([1-9][0-9]*)$/.exec(bundleID)?.[1] ?? null,
  directory: (preview: string | null): string => (preview ? `QuorvelTessan-PR-${preview}` : "QuorvelTessan"),
};
