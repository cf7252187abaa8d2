import { Group } from "./group";
import { Option, type OptionsProps } from "./option";
import { type FieldGroup, offeredFields } from "./optionFields";

interface OptionGroupProps extends OptionsProps {
  readonly group: FieldGroup;
  readonly note?: string;
}

export function OptionGroup({ group, editor, choices, note }: OptionGroupProps) {
  return (
    <Group label={group.label} symbol={group.symbol}>
      <div className="option-fields">
        {offeredFields(group, editor).map(([field, label]) => (
          <Option key={field} field={field} label={label} editor={editor} choices={choices} />
        ))}
      </div>
      {note && <p className="caption">{note}</p>}
    </Group>
  );
}
