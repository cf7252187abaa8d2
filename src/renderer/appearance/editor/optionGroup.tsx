import type { ReactNode } from "react";
import type { AppearanceState, ThemeEditor } from "../../../core/appearance/appearanceView";
import { NUMBER_FIELDS } from "../../../core/appearance/theme";
import { Checkbox, Dropdown } from "../../controls/controls";
import { Slider } from "../../controls/slider";
import { send } from "../send";
import { Group } from "./group";
import { type FieldGroup, isChanged, isFlag, isNumber, type OptionField, offeredFields } from "./optionFields";

export interface OptionsProps {
  readonly editor: ThemeEditor;
  readonly choices: AppearanceState["choices"];
}

interface OptionGroupProps extends OptionsProps {
  readonly group: FieldGroup;
  readonly note?: string;
  readonly children?: ReactNode;
}

export function OptionGroup({ group, editor, choices, note, children }: OptionGroupProps) {
  const offered = offeredFields(group, editor);
  const summary = offered
    .filter(([field]) => isChanged(field, editor))
    .map(([field, label]) => optionText(field, label, { editor, choices }))
    .join(" · ");
  return (
    <Group label={group.label} symbol={group.symbol} summary={summary}>
      <div className="option-fields">
        {offered.map(([field, label]) => (
          <Option key={field} field={field} label={label} editor={editor} choices={choices} />
        ))}
      </div>
      {children}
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

interface OptionProps extends OptionsProps {
  readonly field: OptionField;
  readonly label: string;
}

function Option({ field, label, editor, choices }: OptionProps) {
  const { options, titles, hasWallpaper } = editor;
  const disabled = (field === "glass" || field === "panelOpacity") && !hasWallpaper;
  if (isFlag(field)) {
    return (
      <Checkbox
        isSwitch
        label={label}
        checked={options[field]}
        disabled={disabled}
        onChange={isOn => send("edit", field, isOn)}
      />
    );
  }
  if (isNumber(field)) {
    const [minimum, maximum, step] = NUMBER_FIELDS[field];
    return (
      <Slider
        title={label}
        value={options[field]}
        range={[minimum, field === "gradientAngle" ? maximum - step : maximum, step]} // A whole turn is none.
        valueText={titles[field]}
        disabled={disabled}
        onChange={value => send("edit", field, value)}
      />
    );
  }
  return (
    <Dropdown
      title={label}
      value={options[field]}
      options={choices[field]}
      onChange={value => send("edit", field, value)}
    />
  );
}
