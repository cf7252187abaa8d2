export type CatalogPhotoAnswer =
  /** A data address. */
  | { readonly url: string }
  /** The list has no photo for the SKU. That holds until the list changes. */
  | { readonly none: true }
  /** There is no list yet, or the photo failed to load. */
  | { readonly retry: true };

export interface PhotoRequests {
  catalogPhoto(sku: string): CatalogPhotoAnswer;
}

/** "Cabinet photos" in Settings. */
export interface PhotoSettings {
  readonly summary: string;
  readonly notice: string | null;
  readonly refreshing: boolean;
}

export interface PhotoIntents {
  refreshPhotos(): void;
  removePhotos(): void;
}
