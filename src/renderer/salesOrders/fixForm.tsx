import type { KeyboardEvent } from "react";
import { CONTACT_FIXES, type SalesOrderFix } from "../../core/salesOrders/salesOrderCheck";
import type { FixState, ReviewState } from "../../core/salesOrders/salesOrdersView";
import { isOneOf } from "../../core/values/equal";
import { Button, Dropdown, Segmented } from "../controls/controls";
import { DateField } from "../controls/dateField";
import { Warning } from "../controls/warning";
import { Whose } from "../controls/whose";
import { send } from "../panel/send";
import { AddressGroup } from "../records/addressGroup";
import { EditorField, Labelled } from "../records/editorFields";

const ADDRESS_LABELS = { street2: "Apt, suite", zip: "ZIP" };

interface FixesProps {
  readonly review: ReviewState;
  readonly fixes: readonly SalesOrderFix[];
}

export function Fixes({ review: { estimateID, fixes: known }, fixes }: FixesProps) {
  return fixes.map(kind => {
    const fix = known[kind];
    return fix && <FixForm key={kind} estimateID={estimateID} kind={kind} fix={fix} />;
  });
}

interface FixFormProps {
  readonly estimateID: string;
  readonly kind: SalesOrderFix;
  readonly fix: FixState;
}

function FixForm({ estimateID, kind, fix }: FixFormProps) {
  const { save, canSave, note } = fix;

  function saveFix() {
    send(isOneOf<SalesOrderFix>(CONTACT_FIXES, kind) ? "fixSalesOrderContact" : "chooseSalesOrder", estimateID, kind);
  }

  // `canSave` may be older than the last typed letter, so the main process checks whether there is something to save.
  function takeKey({ key, repeat, target }: KeyboardEvent) {
    if (key === "Enter" && !repeat && target instanceof HTMLInputElement) saveFix();
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would want a legend beside the field's own label
    <div role="group" className="stack fix-form" onKeyDown={takeKey}>
      <FixField estimateID={estimateID} kind={kind} fix={fix} />
      <Warning text={fix.problem} />
      <div className="button-row">
        <Whose name={fix.label}>
          <Button kind="primary" locked={!canSave} onClick={saveFix}>
            {save}
          </Button>
        </Whose>
        {note && <span className="caption">{note}</span>}
      </div>
    </div>
  );
}

function FixField({ estimateID, kind, fix }: FixFormProps) {
  const { label, text, options } = fix;
  const type = (typed: string) => send("typeSalesOrderFix", estimateID, kind, typed);
  switch (kind) {
    case "billing":
    case "shipping":
      return <FixAddress estimateID={estimateID} part={kind} fix={fix} />;
    case "deliveryMethod":
      return <Segmented label={label} value={text} options={options ?? []} onChange={type} />;
    case "tax":
      return (
        <Labelled label={label}>
          <Dropdown title={label} showsTitle={false} value={text} options={options ?? []} onChange={type} />
        </Labelled>
      );
    case "shipmentDate":
      return (
        <Labelled label={label}>
          <DateField isLive side="next" label={label} value={text} earliest={fix.earliest} onChange={type} />
        </Labelled>
      );
    case "shippingCharge":
      return <EditorField label={label} value={text} placeholder="0.00" isFigure onChange={type} />;
    default:
      return <EditorField label={label} value={text} onChange={type} />;
  }
}

interface FixAddressProps extends Pick<FixFormProps, "estimateID" | "fix"> {
  readonly part: "billing" | "shipping";
}

function FixAddress({ estimateID, part, fix: { label, address, canShipToBilling } }: FixAddressProps) {
  if (!address) return null;
  return (
    <AddressGroup
      part={part}
      title={label}
      address={address}
      onType={(field, text) => send("typeSalesOrderFix", estimateID, field, text)}
      quoteID={estimateID}
      labels={ADDRESS_LABELS}
    >
      {canShipToBilling && (
        <Button class="flush" kind="plain" small onClick={() => send("shipSalesOrderToBilling", estimateID)}>
          Same as billing
        </Button>
      )}
    </AddressGroup>
  );
}
