import { Group } from "./group";
import { Option, type OptionsProps } from "./option";
import {
  type FieldGroup,
  isChanged,
  isFlag,
  isLocked,
  isNumber,
  type OptionField,
  offeredFields,
} from "./optionFields";

interface OptionGroupProps extends OptionsProps {
  readonly group: FieldGroup;
  readonly note?: string;
}

export function OptionGroup({ group, editor, choices, note }: OptionGroupProps) {
  const offered = offeredFields(group, editor);
  const summary = offered
    .filter(([field]) => isChanged(field, editor) && !isLocked(field, editor))
    .map(([field, label]) => optionText(field, label, { editor, choices }))
    .join(" · ");
  return (
    <Group label={group.label} symbol={group.symbol} summary={summary}>
      <div className="option-fields">
        {offered.map(([field, label]) => (
          <Option key={field} field={field} label={label} editor={editor} choices={choices} />
        ))}
      </div>
      {note && <p className="caption">{note}</p>}
    </Group>
  );
}

/** An option as the line of its closed group tells it. */
function optionText(field: OptionField, label: string, { editor, choices }: OptionsProps): string {
  const { options, titles } = editor;
  if (isFlag(field)) return options[field] ? label : `${label}: off`;
  if (isNumber(field)) return `${label}: ${titles[field]}`;
  return `${label}: ${choices[field].find(({ value }) => value === options[field])?.title}`;
}
