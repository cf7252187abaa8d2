import type { ChargeFields } from "../../core/records/documents/recordEditView";
import { Segmented } from "../controls/controls";
import { Section } from "../panel/detail";
import { send } from "../panel/send";
import { EditorField } from "./editorFields";

export function RecordCharges({ charges }: { readonly charges: ChargeFields }) {
  const { discountPercent, amountLabel, beforeTaxNote } = charges;
  const charge = (field: "discount" | "shipping" | "adjustment", label: string, placeholder: string) => (
    <EditorField
      label={label}
      placeholder={placeholder}
      value={charges[field]}
      isFigure
      onChange={text => send("updateRecordCharge", field, text)}
    />
  );
  return (
    <Section title="Discount, shipping and adjustment">
      <div className="editor-row record-charges">
        {charge("discount", "Discount", "None")}
        <div className="editor-field">
          <span className="caption one-line">Discount as</span>
          <Segmented
            label="Discount as"
            value={discountPercent ? "percent" : "amount"}
            options={[
              { value: "percent", title: "%" },
              { value: "amount", title: amountLabel },
            ]}
            onChange={way => send("setRecordDiscountPercent", way === "percent")}
          />
        </div>
        {charge("shipping", "Shipping", "0.00")}
        {charge("adjustment", "Adjustment", "0.00")}
        <EditorField
          label="Adjustment description"
          placeholder="Adjustment"
          value={charges.adjustmentDescription}
          onChange={text => send("updateRecordCharge", "adjustmentDescription", text)}
        />
      </div>
      {beforeTaxNote && <p className="caption">{beforeTaxNote}</p>}
    </Section>
  );
}
