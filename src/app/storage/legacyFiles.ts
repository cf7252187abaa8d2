import type { FileStorage } from "./persistence";

/** Deletes a key that earlier versions saved for another company's AI. */
export function removeLegacyAssistantKey(storage: FileStorage): void {
  storage.tryRemove("assistant-key.bin");
}

/** Deletes the saved Zoho connection of earlier versions, which signed in to Zoho directly. */
export function removeLegacyZohoConnection(storage: FileStorage): void {
  storage.tryRemove("connection-v2.bin");
}
