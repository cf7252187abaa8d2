export type CatalogPhotoAnswer =
  /** Photo as a data URL. */
  | { readonly url: string }
  /** The SKU has no photo. Valid until the list of photos changes. */
  | { readonly none: true }
  /** The photo isn't available yet, and should be requested again later. */
  | { readonly retry: true };

export interface PhotoRequests {
  catalogPhoto(sku: string): CatalogPhotoAnswer;
}

/** Section "Cabinet photos" in Settings. */
export interface PhotoSettings {
  readonly summary: string;
  readonly notice: string | null;
  readonly refreshing: boolean;
}

export interface PhotoIntents {
  refreshPhotos(): void;
  removePhotos(): void;
}
