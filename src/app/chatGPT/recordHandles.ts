import type { SearchMode } from "../../core/panel/searchMode";
import { uuid } from "../../core/values/text";

/**
 * Random IDs by which ChatGPT names records, so that Zoho's IDs stay in the app. An ID is never reused, even after a
 * restart.
 */
export class RecordHandles {
  private readonly prefix = uuid().slice(0, 8);
  private readonly handles = new Map<string, string>();

  of(kind: SearchMode | "line", id: string): string {
    const key = `${kind} ${id}`;
    const handle = this.handles.get(key) ?? this.prefix + this.handles.size.toString(36);
    this.handles.set(key, handle);
    return handle;
  }
}
