/*
 * Edits the company details printed on quote pictures and manages the cabinet photos. One table
 * describes how each detail is entered, and the fields are built from it in the order of
 * `COMPANY_FIELDS`. Edits are sent as commands without a save step, and the values shown come from
 * the settings state.
 */
import type { PhotoSettings } from "../../core/catalog/photosView";
import { PICTURE_ADDRESS_LINES } from "../../core/quotePicture/headerLayout";
import { NOTE_LINE_LIMIT } from "../../core/quotePicture/pageLayout";
import { COMPANY_FIELDS, type PictureCompany } from "../../core/quotePicture/picture";
import type { SettingsState } from "../../core/settings/settingsView";
import { Button, classes, Spinner } from "../controls/controls";
import { TextArea, TextField } from "../controls/fields";
import { ToldChange } from "../controls/toldChange";
import { Group, Problem } from "./group";
import { send } from "./send";

type Field = keyof PictureCompany;

/**
 * The `Record` type demands an entry for every key of `PictureCompany`, so a detail added there
 * doesn't compile until it has a label here. Setting `rows` makes a field multi-line, and `isHalf`
 * gives it the "half" style.
 */
const FIELDS: Readonly<Record<Field, { readonly label: string; readonly rows?: number; readonly isHalf?: boolean }>> = {
  name: { label: "Company name" },
  address: { label: "Address", rows: 2 },
  phone: { label: "Phone", isHalf: true },
  email: { label: "Email", isHalf: true },
  website: { label: "Website" },
  note: { label: "Note at the bottom", rows: 3 },
};

export function QuotePicturesGroup({
  state: { company, companyIsDefault, photos },
}: {
  readonly state: SettingsState;
}) {
  // The caption takes its limits from the layout constants, so it stays right when they change. It
  // only informs: nothing here stops the user from entering more lines. Restoring is locked while
  // the default details are in use, and `ToldChange` has a text only in that state.
  return (
    <Group label="Quote pictures" symbol="photo">
      <div className="text-and-button">
        <p className="caption">
          Printed at the top and bottom of every quote picture. Up to {PICTURE_ADDRESS_LINES} address lines and{" "}
          {NOTE_LINE_LIMIT} lines of the note print.
        </p>
        <Button locked={companyIsDefault} onClick={() => send("restoreCompany")}>
          Restore Quorvel details
        </Button>
      </div>
      <div className="company-details">
        {COMPANY_FIELDS.map(field => (
          <CompanyDetail key={field} field={field} value={company[field]} />
        ))}
      </div>
      <ToldChange text={companyIsDefault ? "Quorvel's details are in use." : ""} />
      <CabinetPhotos photos={photos} />
    </Group>
  );
}

function CompanyDetail({ field, value }: { readonly field: Field; readonly value: string }) {
  const { label, rows, isHalf } = FIELDS[field];
  // Sends the field's name with its whole new text, not just the difference, so one command serves
  // all details.
  const onChange = (text: string) => send("setCompany", field, text);
  // Example: `address` has `rows: 2` and gets a text area of two rows; `phone` has no `rows` and
  // gets a single-line field with its label as placeholder.
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: both components are one
    <label className={classes(isHalf && "half")}>
      <span>{label}</span>
      {rows ? (
        <TextArea label={label} rows={rows} value={value} onChange={onChange} />
      ) : (
        <TextField placeholder={label} value={value} onChange={onChange} />
      )}
    </label>
  );
}

/**
 * Sends the same two commands as `PhotosGroup` and reads the same `PhotoSettings`, so a change to
 * either command affects both places.
 */
function CabinetPhotos({ photos: { summary, notice, refreshing } }: { readonly photos: PhotoSettings }) {
  // While photos are updated, both buttons are disabled and the spinner stands before the summary.
  // `ToldChange` then gets a text in place of the summary, because the visible summary needn't
  // change when an update starts.
  return (
    <>
      <div className="text-and-button line-above">
        <div>
          <h3>Cabinet photos</h3>
          <p className="caption">
            {refreshing && <Spinner mini title="Updating photos" />} {summary}
          </p>
        </div>
        <div className="button-row">
          <Button disabled={refreshing} onClick={() => send("refreshPhotos")}>
            Update photos
          </Button>
          <Button disabled={refreshing} onClick={() => send("removePhotos")}>
            Remove saved photos
          </Button>
        </div>
      </div>
      <ToldChange text={refreshing ? "Updating photos…" : summary} />
      {notice && <Problem text={notice} />}
    </>
  );
}
