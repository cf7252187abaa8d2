import type { KoaContextWithOIDC } from "oidc-provider";
import { CatalogCategory } from "../../../core/catalog/catalogCategory";
import { DemoData } from "../../../core/catalog/demoData";
import { imageType } from "../../../core/catalog/photoBytes";
import type { JSONObject } from "../../../core/values/json";
import { Content, type Fields, give, Refusal } from "../routes";
import { cabinetPicture } from "./cabinetPicture";

const LIST = "/products.json";
const PICTURES = "/cdn/shop/files/";

export interface Product {
  /** SKUs of the product's variants. Their shared photo is named after the first. */
  readonly skus: readonly string[];
  /** Photo of the product. Default: a drawn cabinet. Null: no photo. */
  readonly picture?: Uint8Array | null;
}

/** Products of the company and the demo. Most accessories have no photo. */
export function usualProducts(): readonly Product[] {
  const skus = new Set([...CatalogCategory.rows.map(([sku]) => sku), ...DemoData.items(0).map(({ sku }) => sku)]);
  return [...skus]
    .filter(sku => !sku.endsWith("x"))
    .map(sku => {
      if (CatalogCategory.of(sku) !== "accessories") return { skus: [sku, `${sku}x`] };
      return /^(W|DP|SP|BEP|SAMPLE)/.test(sku) ? { skus: [sku] } : { skus: [sku], picture: null };
    });
}

/** Simulates the company's public Shopify shop, with its list of products and their photos. */
export class Shop {
  products = usualProducts();

  constructor(private readonly address: string) {}

  /** Route of a product's photo, for `asked` and faults. `sku` is the product's first. */
  photoRoute(sku: string): string {
    return `GET ${picturePath(sku)}`;
  }

  serves(path: string): boolean {
    return path === LIST || path.startsWith(PICTURES);
  }

  answer(ctx: KoaContextWithOIDC, query: Fields): void {
    if (ctx.path === LIST) give(ctx, this.page(query));
    else this.givePicture(ctx);
  }

  private page({ limit = "30", page = "1" }: Fields): JSONObject {
    const size = Math.min(Number(limit), 250);
    const first = (Number(page) - 1) * size;
    return { products: this.products.slice(first, first + size).map(product => this.listed(product)) };
  }

  private listed({ skus, picture }: Product): JSONObject {
    const [title = ""] = skus;
    return {
      title,
      variants: skus.map(sku => ({ sku, featured_image: null })),
      images: picture === null ? [] : [{ src: `${this.address}${picturePath(title)}?v=1` }],
    };
  }

  private givePicture(ctx: KoaContextWithOIDC): void {
    const product = this.products.find(({ skus: [sku = ""] }) => picturePath(sku) === ctx.path);
    if (!product || product.picture === null) {
      give(ctx, new Refusal(404));
      return;
    }
    const picture = product.picture ?? cabinetPicture(product.skus[0] ?? "");
    give(ctx, new Content(imageType(picture) ?? "application/octet-stream", picture));
  }
}

function picturePath(sku: string): string {
  return `${PICTURES}${encodeURIComponent(sku)}.png`;
}
