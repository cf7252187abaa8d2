import type { FileStorage } from "./persistence";

/** An earlier version asked another company's AI by itself. */
export function removeLegacyAssistantKey(storage: FileStorage): void {
  storage.tryRemove("assistant-key.bin");
}

/** An earlier version signed in to Zoho by itself. */
export function removeLegacyZohoConnection(storage: FileStorage): void {
  storage.tryRemove("connection-v2.bin");
}
