import { base64 } from "../values/base64";

/** As an Accept header names them. */
export const PHOTO_TYPES = "image/png,image/jpeg,image/webp";

/** By the first bytes, whatever a server or a file's name says. */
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
