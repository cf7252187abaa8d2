import { TessanError } from "../values/errors";
import { isObject, type JSONObject } from "../values/json";
import { trim } from "../values/text";

const HOUR = 3_600_000;
const PICTURE_HOST = "https://cdn.shopify.com";
/** Width in px of downloaded photos. Large enough to look sharp at 300 % scaling. */
const PHOTO_WIDTH = 400;

export interface PhotoEntry {
  readonly sku: string;
  /** URL of the photo, as the shop gives it. */
  readonly source: string;
}

export interface ProductPage {
  readonly entries: readonly PhotoEntry[];
  /** Number of products on the page, including products without a photo. */
  readonly count: number;
}

/**
 * Photo URLs by trimmed SKU. Read them only through `StorefrontPhotos.source`, which is safe for SKUs such as
 * "constructor".
 */
export type PhotoSources = JSONObject;

/** Finds photos in the public product list of a Shopify shop. */
export class StorefrontPhotos {
  static readonly refreshInterval = 7 * 24 * HOUR;
  static readonly retryInterval = HOUR;
  /** Products per page. The shop allows 250, but parsing so many at once would take too long. */
  static readonly pageSize = 100;
  /** Enough for 25,000 products, the most that a Shopify shop lists. */
  static readonly maxPages = 250;
  /** Size limit for a photo, and for a page of the product list. */
  static readonly maxPhotoBytes = 4 * 1024 * 1024;

  /** `shop` is an origin without a final slash, such as "https://example.com". */
  constructor(private readonly shop: string) {}

  static key(sku: string): string {
    return trim(sku);
  }

  /** Maps each SKU to its photo. If a SKU occurs twice, the first photo is used. */
  static photos(entries: readonly PhotoEntry[]): PhotoSources {
    const photos: Record<string, string> = Object.create(null);
    for (const { sku, source } of entries) photos[StorefrontPhotos.key(sku)] ??= source;
    return photos;
  }

  static source(photos: PhotoSources, sku: string): string | null {
    const key = StorefrontPhotos.key(sku);
    const source = Object.hasOwn(photos, key) ? photos[key] : null;
    return typeof source === "string" ? source : null;
  }

  /**
   * Asks the shop for a small version of the photo. Keeps all other query parameters, because one of them names the
   * photo's revision.
   */
  static sizedURL(source: string): string {
    const [, path = "", query = ""] = /^([^?#]*)\??([^#]*)/.exec(source) ?? [];
    const kept = query.split("&").filter(pair => pair !== "" && !pair.startsWith("width="));
    return `${path}?${[...kept, `width=${PHOTO_WIDTH}`].join("&")}`;
  }

  get domain(): string {
    return this.shop.replace(/^\w+:\/\//, "");
  }

  /**
   * Whether the URL belongs to the shop or its photo server. The slash after the host rejects hosts such as
   * "example.com.evil.org".
   */
  isAllowed(url: string): boolean {
    return [this.shop, PICTURE_HOST].some(origin => url.startsWith(`${origin}/`));
  }

  /** Page numbers start at 1. */
  pageURL(page: number): string {
    return `${this.shop}/products.json?limit=${StorefrontPhotos.pageSize}&page=${page}`;
  }

  /** Throws if the text is no product list. An empty result would replace the saved list of photos. */
  parsePage(text: string): ProductPage {
    const products = productsIn(text);
    if (!products) throw TessanError.message("The storefront's product list could not be read.");
    return { entries: objectsIn(products).flatMap(product => this.entries(product)), count: products.length };
  }

  /** Photos of a product's variants. A variant without a photo gets the product's first one. */
  private entries({ variants, images }: JSONObject): readonly PhotoEntry[] {
    const shared = this.address(objectsIn(images)[0]);
    return objectsIn(variants).flatMap(({ sku, featured_image: own }) => {
      const source = this.address(own) ?? shared;
      return source && typeof sku === "string" && StorefrontPhotos.key(sku) !== "" ? [{ sku, source }] : [];
    });
  }

  private address(image: unknown): string | null {
    if (!isObject(image) || typeof image.src !== "string") return null;
    const address = image.src.replace(/^\/\//, "https://");
    return this.isAllowed(address) ? address : null;
  }
}

/** Parses the product list. The built-in JSON parser can round large numbers, but no numbers are used here. */
function productsIn(text: string): readonly unknown[] | null {
  try {
    const page: unknown = JSON.parse(text);
    return isObject(page) && Array.isArray(page.products) ? page.products : null;
  } catch {
    return null;
  }
}

function objectsIn(list: unknown): readonly JSONObject[] {
  return Array.isArray(list) ? list.filter(isObject) : [];
}
