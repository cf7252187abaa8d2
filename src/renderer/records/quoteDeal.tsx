import type { QuoteDealView } from "../../core/records/deals/quoteDealView";
import { Button, Dropdown, Spinner } from "../controls/controls";
import { ignoreSecondClick } from "../controls/lists";
import { send } from "../panel/send";

/** Shows and changes the CRM deal of a quote. Usable even while the quote's own fields are locked. */
export function QuoteDeal({ deal }: { readonly deal: QuoteDealView }) {
  const { loading, linked, none, picker, note, showReopen } = deal;
  return (
    <section className="quote-deal" aria-label="CRM deal" onClickCapture={ignoreSecondClick}>
      <header>
        <h3 className="section-label">CRM deal</h3>
        {loading && <Spinner mini title="Working on the deal" />}
        {linked && <Linked {...linked} />}
        {none && <p className="caption">{none}</p>}
        {showReopen && (
          <Button kind="plain" small onClick={() => send("reopenQuoteDeal")}>
            Reopen deal
          </Button>
        )}
      </header>
      {picker && <Picker {...picker} />}
      {note && <p className="caption">{note}</p>}
    </section>
  );
}

function Linked(linked: NonNullable<QuoteDealView["linked"]>) {
  const { name, details, hasCRMPage, hasDriveFolder, showUnlink, unlinkDisabled } = linked;
  return (
    <>
      <p className="quote-deal-name one-line selectable" title={name}>
        <strong>{name}</strong> <span className="caption">{details}</span>
      </p>
      {hasCRMPage && (
        <Button kind="plain" small onClick={() => send("openQuoteDealLink", "crm")}>
          Open in Zoho CRM
        </Button>
      )}
      {hasDriveFolder ? (
        <Button kind="plain" small onClick={() => send("openQuoteDealLink", "drive")}>
          Open Google Drive folder
        </Button>
      ) : (
        <span className="caption">No Google Drive folder</span>
      )}
      {showUnlink && (
        <Button
          small
          locked={unlinkDisabled}
          title="Leaves the deal in Zoho CRM; only this quote's link to it is removed."
          onClick={() => send("unlinkQuoteDeal")}
        >
          Unlink
        </Button>
      )}
    </>
  );
}

function Picker({ choice, options, disabled, linkLabel, linkDisabled }: NonNullable<QuoteDealView["picker"]>) {
  return (
    <div className="quote-deal-picker">
      <Dropdown
        title="Customer's deals"
        small
        value={choice}
        options={options}
        disabled={disabled}
        onChange={dealID => send("chooseQuoteDeal", dealID)}
      />
      <Button
        small
        locked={linkDisabled}
        title="Links this quote to the deal at once, without the quote's other changes"
        onClick={() => send("linkQuoteDeal")}
      >
        {linkLabel}
      </Button>
    </div>
  );
}
