import { imageDataURL, imageType, PHOTO_TYPES } from "../../core/catalog/photoBytes";
import type { CatalogPhotoAnswer } from "../../core/catalog/photosView";
import { type PhotoEntry, type PhotoSources, StorefrontPhotos } from "../../core/catalog/storefrontPhotos";
import { sleep } from "../../core/http/http";
import { describe, TessanError } from "../../core/values/errors";
import { isObject } from "../../core/values/json";
import { clock, isWithin, stopwatch } from "../http/runtime";
import { pause } from "../http/waits";
import type { FileStorage } from "../storage/persistence";

const FOLDER = "Photos";
const INDEX_NAME = "photo-index-v2.json";
export const PHOTO_INDEX_FILE = `${FOLDER}/${INDEX_NAME}`;
const FAILED_PHOTO_RESTS_FOR = 60_000;
const REMOVED_AT_ONCE = 10;
const LOADED_AT_ONCE = 4;
/** Maximum ms without a response from the shop. A picture of the quote is then created without the missing photos. */
const PICTURE_WAITS = 5_000;

export interface Downloaded {
  readonly status: number;
  readonly data: Uint8Array;
}

export type PhotoDownload = (url: string, accept: string) => Promise<Downloaded>;

export interface PhotoIndex {
  readonly fetchedAt: number;
  readonly photos: PhotoSources;
}

interface Photo {
  readonly key: string;
  readonly url: string;
  readonly file: string;
  /** Value of `PhotoLibrary.removals` when the photo was requested. If it has changed since, the photo isn't saved. */
  readonly removals: number;
}

/**
 * Product photos from the company's online shop. The list of photos and every requested photo are cached in the data
 * folder.
 */
export class PhotoLibrary {
  index: PhotoIndex | null = null;
  /** Number of SKUs that have a photo. */
  count = 0;
  notice: string | null = null;

  private refreshing: Promise<void> | null = null;
  private lastAttempt = Number.NEGATIVE_INFINITY;
  /** Time of each SKU's last failed download. */
  private readonly failed = new Map<string, number>();
  /** Running downloads by URL, because variants of a product often share a photo. */
  private readonly downloads = new Map<string, Promise<Uint8Array>>();
  /** Incremented when the saved photos are deleted. Downloads that started before that must not be saved afterwards. */
  private removals = 0;
  /** Returns the ms since the shop last responded. */
  private silence = stopwatch();

  constructor(
    private readonly storage: FileStorage,
    private readonly storefront: StorefrontPhotos,
    private readonly fetch: PhotoDownload,
    private readonly notify: () => void,
  ) {
    this.use(savedIndex(storage.readCopy(PHOTO_INDEX_FILE)));
  }

  get isRefreshing(): boolean {
    return this.refreshing !== null;
  }

  get needsRefresh(): boolean {
    const isFresh = this.index !== null && isWithin(this.index.fetchedAt, StorefrontPhotos.refreshInterval);
    return !isFresh && !isWithin(this.lastAttempt, StorefrontPhotos.retryInterval);
  }

  /**
   * Downloads the list of photos, or waits for a running download. Never throws: on failure, `notice` has the error
   * message.
   */
  refresh(): Promise<void> {
    if (this.refreshing) return this.refreshing;
    this.notice = null;
    this.lastAttempt = clock.now();
    const refreshing = this.replaceIndex().finally(() => {
      this.refreshing = null;
      this.notify();
    });
    this.refreshing = refreshing;
    this.notify();
    return refreshing;
  }

  /** Null if no photo of the SKU is known, or if it can't be downloaded now. */
  async image(sku: string): Promise<Uint8Array | null> {
    const photo = await this.photoOf(sku);
    return photo && (this.savedPhoto(photo.file) ?? this.downloaded(photo));
  }

  /**
   * Loads the photos for a picture of the quote. Null means that a photo couldn't be loaded, for example because the
   * shop didn't respond for 5 s. SKUs without a photo are left out.
   */
  async images(skus: readonly string[]): Promise<ReadonlyMap<string, Uint8Array | null>> {
    if (this.needsRefresh) void this.refresh();
    const images = new Map<string, Uint8Array | null>();
    for (const sku of skus) if (sku !== "") images.set(sku, null);
    this.silence = stopwatch();
    await Promise.race([this.fill(images), this.fallsSilent()]);
    return new Map(images);
  }

  private async fallsSilent(): Promise<void> {
    for (let left = PICTURE_WAITS; left > 0; left = PICTURE_WAITS - this.silence()) await pause(left);
  }

  /** Adds the photos to `images`. Starts with the cached ones, so that they don't wait for slow downloads. */
  private async fill(images: Map<string, Uint8Array | null>): Promise<void> {
    if (!this.index) await this.refreshing;
    if (!this.index) return;
    const missing: (readonly [sku: string, photo: Photo])[] = [];
    for (const sku of [...images.keys()].sort()) {
      const photo = await this.photoOf(sku);
      const saved = photo && this.savedPhoto(photo.file);
      if (!photo) images.delete(sku);
      else if (saved) images.set(sku, saved);
      else missing.push([sku, photo]);
    }
    const load = async () => {
      for (let next = missing.shift(); next; next = missing.shift())
        images.set(next[0], await this.downloaded(next[1]));
    };
    await Promise.all(Array.from({ length: LOADED_AT_ONCE }, load));
  }

  async catalogPhoto(sku: string): Promise<CatalogPhotoAnswer> {
    if (!this.index) return { retry: true };
    if (!StorefrontPhotos.source(this.index.photos, sku)) return { none: true };
    const bytes = await this.image(sku);
    const url = bytes && imageDataURL(bytes);
    return url ? { url } : { retry: true };
  }

  /** Deletes all saved photos, then the list of photos. If a photo can't be deleted, the list is kept. */
  async removeAll(): Promise<void> {
    this.removals += 1;
    try {
      await this.removePhotoFiles();
      this.removals += 1; // Discards downloads that started during the removal.
      this.storage.remove(FOLDER);
      this.use(null);
      this.lastAttempt = Number.NEGATIVE_INFINITY; // The next request for a photo downloads the list again at once.
      this.notice = null;
    } catch (error) {
      this.notice = `Saved photos could not be removed. ${describe(error)}`;
    }
    this.notify();
  }

  private use(index: PhotoIndex | null): void {
    this.index = index;
    this.count = index ? Object.keys(index.photos).length : 0;
    this.failed.clear();
  }

  private async replaceIndex(): Promise<void> {
    const { removals } = this;
    try {
      const pages: (readonly PhotoEntry[])[] = [];
      for (let page = 1; page <= StorefrontPhotos.maxPages; page += 1) {
        const answer = await this.download(this.storefront.pageURL(page), "application/json");
        if (removals !== this.removals) return;
        const { entries, count } = this.storefront.parsePage(new TextDecoder().decode(answer));
        pages.push(entries);
        if (count < StorefrontPhotos.pageSize) break;
      }
      const index = { fetchedAt: clock.now(), photos: StorefrontPhotos.photos(pages.flat()) };
      this.storage.write(PHOTO_INDEX_FILE, index);
      this.use(index);
    } catch (error) {
      if (removals !== this.removals) return;
      this.notice = `Cabinet photos could not be updated. Saved photos stay available. ${describe(error)}`;
    }
  }

  private async photoOf(sku: string): Promise<Photo | null> {
    const source = this.index && StorefrontPhotos.source(this.index.photos, sku);
    if (!source) return null;
    const { removals } = this;
    const url = StorefrontPhotos.sizedURL(source);
    return { key: StorefrontPhotos.key(sku), url, file: await photoFile(url), removals };
  }

  private async downloaded({ key, url, file, removals }: Photo): Promise<Uint8Array | null> {
    if (isWithin(this.failed.get(key) ?? Number.NEGATIVE_INFINITY, FAILED_PHOTO_RESTS_FOR)) return null;
    const download = this.downloads.get(url) ?? this.downloadPhoto(url, file, removals);
    this.downloads.set(url, download);
    try {
      return await download;
    } catch {
      this.failed.set(key, clock.now());
      return null;
    } finally {
      this.downloads.delete(url);
    }
  }

  private async download(url: string, accept: string): Promise<Uint8Array> {
    const { status, data } = await this.fetch(url, accept);
    this.silence = stopwatch();
    if (status !== 200) throw TessanError.message(`The storefront answered ${status}.`);
    return data;
  }

  private savedPhoto(file: string): Uint8Array | null {
    try {
      const bytes = this.storage.readBytes(file);
      return bytes && imageType(bytes) ? bytes : null;
    } catch {
      return null;
    }
  }

  private async downloadPhoto(url: string, file: string, removals: number): Promise<Uint8Array> {
    const bytes = await this.download(url, PHOTO_TYPES);
    if (bytes.length > StorefrontPhotos.maxPhotoBytes || !imageType(bytes)) throw new Error(`No photo at ${url}`);
    if (removals === this.removals) this.storage.writeBytes(file, bytes);
    return bytes;
  }

  /** Deletes the photos with short pauses, because deleting thousands at once would freeze the app for a second. */
  private async removePhotoFiles(): Promise<void> {
    const names = this.storage.list(FOLDER).filter(name => name !== INDEX_NAME);
    for (const [place, name] of names.entries()) {
      this.storage.remove(`${FOLDER}/${name}`);
      if ((place + 1) % REMOVED_AT_ONCE === 0) await sleep(0);
    }
  }
}

function savedIndex(saved: unknown): PhotoIndex | null {
  if (!isObject(saved)) return null;
  const { fetchedAt, photos } = saved;
  return typeof fetchedAt === "number" && isObject(photos) ? { fetchedAt, photos } : null;
}

/** Names the file by a hash of the URL and a known extension, so that no URL can lead to an unsafe path. */
async function photoFile(url: string): Promise<string> {
  const digest = new Uint8Array(await crypto.subtle.digest("SHA-256", new TextEncoder().encode(url)));
  const name = Array.from(digest.subarray(0, 16), byte => byte.toString(16).padStart(2, "0")).join("");
  const [, extension = "jpg"] = /^[^?#]*\.(png|webp)(?:[?#]|$)/i.exec(url) ?? [];
  return `${FOLDER}/${name}.${extension.toLowerCase()}`;
}
