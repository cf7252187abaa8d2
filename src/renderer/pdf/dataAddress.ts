import { ascii } from "../../core/values/bytes";

/** Decodes the contents of a Base64 data URL. */
export function bytesIn(address: string): Uint8Array {
  return ascii(atob(address.slice(address.indexOf(",") + 1)));
}
