import type { Downloaded } from "../../app/catalog/photoLibrary";
import { PHOTO_TYPES } from "../../core/catalog/photoBytes";
import { StorefrontPhotos } from "../../core/catalog/storefrontPhotos";
import { TessanError } from "../../core/values/errors";
import { type Network, readLimited } from "../http/network";

const TOO_LARGE: Downloaded = { status: 413, data: new Uint8Array() };

/**
 * Downloads a photo or a page of the shop's product list. Redirects aren't followed. Responses above the size limit are
 * reported as status 413.
 */
export async function downloadPhoto(
  network: Network,
  storefront: StorefrontPhotos,
  url: string,
  accept = PHOTO_TYPES,
): Promise<Downloaded> {
  if (!storefront.isAllowed(url)) throw TessanError.message(`Photos come only from ${storefront.domain}.`);
  const request = { url, method: "GET", headers: { Accept: accept } } as const;
  return network.exchange(request, undefined, async ({ status, headers, body }) => {
    if (Number(headers.get("Content-Length")) > StorefrontPhotos.maxPhotoBytes) return TOO_LARGE;
    const data = await readLimited(body, StorefrontPhotos.maxPhotoBytes);
    return data ? { status, data } : TOO_LARGE;
  });
}
