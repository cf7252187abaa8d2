import type { RecordStatusTone } from "../../core/records/documents/recordStatus";
import { classes } from "../controls/controls";

export function RecordStatusBadge({ label, tone }: { readonly label: string; readonly tone: RecordStatusTone }) {
  return (
    <b role="img" className={classes("status", tone)} aria-label={`Status: ${label}`}>
      {label}
    </b>
  );
}
