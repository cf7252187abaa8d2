import { base64 } from "../values/base64";

/** Value of the Accept header in requests for photos. */
export const PHOTO_TYPES = "image/png,image/jpeg,image/webp";

/** Detects the type by the first bytes, because file names and servers can be wrong. Null if it is no supported image. */
export function imageType(bytes: Uint8Array): string | null {
  const start = String.fromCharCode(...bytes.subarray(0, 12));
  if (start.startsWith("\x89PNG\r\n\x1a\n")) return "image/png";
  if (start.startsWith("\xff\xd8\xff")) return "image/jpeg";
  return start.startsWith("RIFF") && start.slice(8) === "WEBP" ? "image/webp" : null;
}

export function imageDataURL(bytes: Uint8Array): string | null {
  const type = imageType(bytes);
  return type && `data:${type};base64,${base64(bytes)}`;
}
