import { ascii } from "../../core/values/bytes";

/** What a data address holds. Its content is in Base64. */
export function bytesIn(address: string): Uint8Array {
  return ascii(atob(address.slice(address.indexOf(",") + 1)));
}
