import type { EditedPart } from "../../core/records/items/itemEditView";
import { Section } from "../panel/detail";

interface PartsProps {
  readonly title: string;
  readonly parts: readonly EditedPart[];
  /** Text shown if `parts` is empty. */
  readonly empty?: string;
  readonly note: string;
}

/** Read-only list of what a record contains, such as the items of a package. */
export function EditedParts({ title, parts, empty, note }: PartsProps) {
  return (
    <Section title={title}>
      {parts.length === 0 && <p className="caption">{empty}</p>}
      <ul className="figure-rows lines-between">
        {parts.map(({ key, sku, name, quantity }) => (
          <li key={key}>
            {name || sku}
            <span className="figure">{quantity}</span>
            {name && sku && <code className="caption">{sku}</code>}
          </li>
        ))}
      </ul>
      <p className="caption">{note}</p>
    </Section>
  );
}
