import type { EditorState } from "../../core/records/editorsView";
import { CustomerEditSheet } from "./customerEditSheet";
import { RecordEditSheet } from "./recordEditSheet";
import { SalesReturnEditSheet } from "./salesReturnEditSheet";

export function Editor({ editor }: { readonly editor: EditorState }) {
  switch (editor.editor) {
    case "record":
      return <RecordEditSheet editor={editor} />;
    case "customer":
      return <CustomerEditSheet editor={editor} />;
    case "salesReturn":
      return <SalesReturnEditSheet editor={editor} />;
  }
}
