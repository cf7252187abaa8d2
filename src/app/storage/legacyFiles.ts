import type { FileStorage } from "./persistence";

/** Earlier versions sent requests to another company's AI, with a key stored in this file. */
export function removeLegacyAssistantKey(storage: FileStorage): void {
  storage.tryRemove("assistant-key.bin");
}

/** Earlier versions signed in to Zoho directly, and stored the connection in this file. */
export function removeLegacyZohoConnection(storage: FileStorage): void {
  storage.tryRemove("connection-v2.bin");
}
