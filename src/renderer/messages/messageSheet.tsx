import type { MessageSheetState } from "../../core/messages/messageView";

export function MessageSheet({ message: _message }: { readonly message: MessageSheetState }) {
  return null;
}
