import { TessanError } from "../values/errors";
import { isObject, type JSONObject } from "../values/json";
import { trim } from "../values/text";

const HOUR = 3_600_000;
const PICTURE_HOST = "https://cdn.shopify.com";
/** In pixels: the largest tile stays sharp at 300 % scale. */
const PHOTO_WIDTH = 400;

export interface PhotoEntry {
  readonly sku: string;
  /** The picture's address, as the shop names it. */
  readonly source: string;
}

export interface ProductPage {
  readonly entries: readonly PhotoEntry[];
  /** The products on the page, with a photo or without. */
  readonly count: number;
}

/** The source of each SKU's photo, by its key. Only `source` looks into it: any text can be a SKU. */
export type PhotoSources = JSONObject;

/** Where a Shopify shop publishes its products and their photos, for anyone to read. */
export class StorefrontPhotos {
  static readonly refreshInterval = 7 * 24 * HOUR;
  static readonly retryInterval = HOUR;
  /** Fewer than the 250 that the shop would give, since a page is parsed in one go. */
  static readonly pageSize = 100;
  /** The shop lists no more than 25,000 products. */
  static readonly maxPages = 250;
  /** For a page of the list too. */
  static readonly maxPhotoBytes = 4 * 1024 * 1024;

  /** `shop` is an origin, without a slash at its end. */
  constructor(private readonly shop: string) {}

  static key(sku: string): string {
    return trim(sku);
  }

  /** Of two entries with the same SKU the first counts. */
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

  /** Keeps the rest of the query, whose version changes when the shop gets another picture. */
  static sizedURL(source: string): string {
    const [, path = "", query = ""] = /^([^?#]*)\??([^#]*)/.exec(source) ?? [];
    const kept = query.split("&").filter(pair => pair !== "" && !pair.startsWith("width="));
    return `${path}?${[...kept, `width=${PHOTO_WIDTH}`].join("&")}`;
  }

  get domain(): string {
    return this.shop.replace(/^\w+:\/\//, "");
  }

  /** The slash ends the host, so that no other one can hide behind these. */
  isAllowed(url: string): boolean {
    return [this.shop, PICTURE_HOST].some(origin => url.startsWith(`${origin}/`));
  }

  /** Pages are counted from 1. */
  pageURL(page: number): string {
    return `${this.shop}/products.json?limit=${StorefrontPhotos.pageSize}&page=${page}`;
  }

  /** Throws at what is no product list: taken for an empty one, it would replace the good one. */
  parsePage(text: string): ProductPage {
    const products = productsIn(text);
    if (!products) throw TessanError.message("The storefront's product list could not be read.");
    return { entries: objectsIn(products).flatMap(product => this.entries(product)), count: products.length };
  }

  /** A variant without a picture of its own has the product's first. */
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

/** No number of the list is used, so the platform's faster parser will do. */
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
