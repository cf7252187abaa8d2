import { memo } from "react";
import type { CustomerRow, CustomersPane, EmptyCustomers } from "../../core/customers/customersView";
import { Button, Checkbox } from "../controls/controls";
import { Icon } from "../controls/icons";
import { NothingFound, Result, ResultList, syncActiveMode } from "../panel/results";
import { returnAfterClick } from "../panel/returnToSearch";
import { send } from "../panel/send";

export function CustomersList({ customers }: { readonly customers: CustomersPane }) {
  const { includeInactive, rows, empty } = customers;
  const filter = (
    <Checkbox
      class="caption inactive-filter"
      label={
        <span>
          Inactive<span className="spoken"> customers</span>
        </span>
      }
      checked={includeInactive}
      onChange={setIncludeInactive}
    />
  );
  return (
    <ResultList label="Customers" results={customers} filters={filter} syncTitle="Sync customers">
      {empty ? <NoCustomers empty={empty} /> : rows.map(row => <Row key={row.id} {...row} />)}
    </ResultList>
  );
}

function setIncludeInactive(isIncluded: boolean): void {
  send("setIncludeInactive", isIncluded);
  returnAfterClick();
}

const Row = memo(function Row(row: CustomerRow) {
  const { id, name, company, contact, quoteCustomer, inactive } = row;
  const others = [company, contact].filter(Boolean);
  return (
    <Result
      row={row}
      class="customer-row"
      title={[name, ...others].join("\n")}
      onSelect={() => send("selectCustomer", id)}
    >
      <Icon name="person.crop.circle" size={24} />
      <strong>{name}</strong>
      {(quoteCustomer || inactive) && (
        <span>
          {quoteCustomer && (
            <span className="accent" title="Selected for the quote">
              <Icon name="checkmark.circle.fill" size={16} />
            </span>
          )}
          {inactive && <span className="caption warning">Inactive</span>}
        </span>
      )}
      <p className="caption">{others.join(" · ")}</p>
    </Result>
  );
});

function NoCustomers({ empty }: { readonly empty: EmptyCustomers }) {
  return (
    <NothingFound empty={empty}>
      {empty.action === "settings" && <Button onClick={() => send("showSettings")}>Open connection settings</Button>}
      {empty.action === "sync" && <Button onClick={syncActiveMode}>Sync customers</Button>}
    </NothingFound>
  );
}
