import type { EditorState } from "../../core/records/editorsView";
import { CustomerEditSheet } from "./customerEditSheet";
import { ItemEditSheet } from "./itemEditSheet";
import { PackageEditSheet } from "./packageEditSheet";
import { PaymentEditSheet } from "./paymentEditSheet";
import { RecordEditSheet } from "./recordEditSheet";
import { SalesReturnEditSheet } from "./salesReturnEditSheet";

export function Editor({ editor }: { readonly editor: EditorState }) {
  switch (editor.editor) {
    case "record":
      return <RecordEditSheet editor={editor} />;
    case "customer":
      return <CustomerEditSheet editor={editor} />;
    case "payment":
      return <PaymentEditSheet editor={editor} />;
    case "salesReturn":
      return <SalesReturnEditSheet editor={editor} />;
    case "item":
      return <ItemEditSheet editor={editor} />;
    case "package":
      return <PackageEditSheet editor={editor} />;
  }
}
