import { memo } from "react";
import type { DocumentRow, DocumentsPane, EmptyDocuments } from "../../core/documents/documentsView";
import { Amount, Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { FilterMenu } from "../panel/filterMenu";
import { NothingFound, Result, ResultList, syncActiveMode } from "../panel/results";
import { send } from "../panel/send";

export function DocumentsList({ documents }: { readonly documents: DocumentsPane }) {
  const { title, symbol, statusFilter, statusOptions, rows, empty } = documents;
  const filter = statusOptions.length > 1 && (
    <FilterMenu
      title="Status"
      width={170}
      value={statusFilter}
      options={statusOptions}
      onChange={status => send("setStatusFilter", status)}
    />
  );
  return (
    <ResultList label={title} results={documents} filters={filter} syncTitle="Sync this mode">
      {empty ? <NoDocuments empty={empty} /> : rows.map(row => <Row key={row.id} {...row} symbol={symbol} />)}
    </ResultList>
  );
}

const Row = memo(function Row(row: DocumentRow & Pick<DocumentsPane, "symbol">) {
  const { id, symbol, number, date, customer, status, tone, amount } = row;
  return (
    <Result
      row={row}
      class="document-row"
      title={`${number} · ${status} · ${amount}\n${customer}`}
      onSelect={() => send("selectDocument", id)}
    >
      <Icon name={symbol} size={20} />
      <p>
        {/* A long number is shortened to leave room for the status, which users look for at a glance. */}
        <strong className="one-line">{number}</strong> <span className={`caption status ${tone}`}>{status}</span>
      </p>
      <span className="figure">
        <Amount text={amount} />
      </span>
      <p className="caption">{customer}</p>
      <span className="caption figure">{date}</span>
    </Result>
  );
});

function NoDocuments({ empty }: { readonly empty: EmptyDocuments }) {
  return (
    <NothingFound empty={empty}>
      {empty.action === "settings" && <Button onClick={() => send("showSettings")}>Open Settings</Button>}
      {empty.action === "sync" && <Button onClick={syncActiveMode}>{empty.syncLabel}</Button>}
    </NothingFound>
  );
}
