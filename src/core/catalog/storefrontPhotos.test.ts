/*
 * Checks which photo addresses are accepted, how a small version is requested, and how a page of
 * products becomes a map from SKU to photo.
 */
import { expect, test } from "vitest";
import { StorefrontPhotos } from "./storefrontPhotos";

const storefront = new StorefrontPhotos("https://shop.example");

// An address must start with one of the two https origins and a slash. In the address with @, the
// shop's name is only the user part, and the host is what follows.
test.each([
  ["https://shop.example/cdn/shop/files/b30.png", true],
  ["https://cdn.shopify.com/s/files/1/b30.png?v=1", true],
  ["http://shop.example/b30.png", false],
  ["http://cdn.shopify.com/b30.png", false],
  ["https://shop.example.evil.example/b30.png", false],
  ["https://shop.example@evil.example/b30.png", false],
  ["https://shop.example:8443/b30.png", false],
  ["https://evil.example/https://shop.example/b30.png", false],
  ["file:///b30.png", false],
])("%s is the shop's: %s", (url, isAllowed) => expect(storefront.isAllowed(url)).toBe(isAllowed));

// An existing width is replaced, v=7 is kept, and the fragment after # is dropped.
test.each([
  ["https://shop.example/a.png", "https://shop.example/a.png?width=400"],
  ["https://shop.example/a.png?width=5000&v=7#top", "https://shop.example/a.png?v=7&width=400"],
])("%s is asked for as %s", (source, url) => expect(StorefrontPhotos.sizedURL(source)).toBe(url));

test("each SKU gets its variant's photo, or else its product's first, from the shop's addresses only", () => {
  const image = (name: string) => ({ src: `https://cdn.shopify.com/${name}.png` });
  const products = [
    {
      images: [image("first"), image("second")],
      variants: [{ sku: " B30 " }, { sku: "b30", featured_image: image("own") }, { sku: " " }, { sku: null }, null],
    },
    { images: [{ src: "//cdn.shopify.com/short.png" }], variants: [{ sku: "B30" }, { sku: "W30" }] },
    { images: [{ src: "https://evil.example/a.png" }], variants: [{ sku: "V24" }] },
    { images: [], variants: [{ sku: "TK8" }] },
    null,
  ];
  const { entries, count } = storefront.parsePage(JSON.stringify({ products }));
  // The null product counts as well, since the count is the length of the raw list, not the number
  // of usable products.
  expect(count).toBe(5);
  // B30 occurs in two products and keeps the photo of the first. Keys are trimmed but
  // case-sensitive, so b30 is separate. V24 is absent because its photo has a foreign address, and
  // TK8 because it has none.
  expect(StorefrontPhotos.photos(entries)).toEqual({
    B30: image("first").src,
    b30: image("own").src,
    W30: image("short").src,
  });
});
