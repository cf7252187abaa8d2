import type { DesignRow, DesignsSection as DesignsState } from "../../core/designs/designsView";
import { Button, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { ignoreSecondClick } from "../controls/lists";
import { Warning } from "../controls/warning";
import { Whose } from "../controls/whose";
import { Section, SetupMessage } from "../panel/detail";
import { send } from "../panel/send";

export function DesignsSection({ designs }: { readonly designs: DesignsState }) {
  const { loading, canRefresh, setupMessage, rows, empty, notice } = designs;
  const refresh = canRefresh && (
    <>
      {loading && <Spinner mini title="Reading the designs" />}
      <Button
        kind="plain"
        small
        label="Refresh designs"
        title="Read this quote's designs from the Plandrel"
        disabled={loading}
        onClick={() => send("refreshDesigns")}
      >
        Refresh
      </Button>
    </>
  );
  return (
    <Section title="Plandrel" aside={refresh}>
      <div className="designs" onClickCapture={ignoreSecondClick}>
        {setupMessage && <SetupMessage text={setupMessage} />}
        {empty && <p className="caption">{empty}</p>}
        {rows.length > 0 && (
          <ul className="figure-rows lines-between">
            {rows.map(row => (
              <Design key={row.id} {...row} />
            ))}
          </ul>
        )}
        <Warning text={notice} />
      </div>
    </Section>
  );
}

function Design({ id, name, distinctTitle, details }: DesignRow) {
  return (
    <li>
      <strong className="selectable one-line" title={name}>
        {name}
      </strong>
      <span className="caption">{details}</span>
      <Whose name={distinctTitle}>
        <Button kind="plain" title="Open this design in the Plandrel" onClick={() => send("openLinkedDesign", id)}>
          <Icon name="arrow.up.right.square" /> Open design
        </Button>
      </Whose>
    </li>
  );
}
