import type { ThemeEditor } from "../../../core/appearance/appearanceView";
import { MAX_DESCRIPTION, MAX_NAME, type ThemeChoices } from "../../../core/appearance/theme";
import type { Choice } from "../../../core/controls/choice";
import { Dropdown } from "../../controls/controls";
import { TextField } from "../../controls/fields";
import { send } from "../send";

interface NameFieldsProps {
  readonly editor: ThemeEditor;
  readonly bases: readonly Choice[];
}

/** Name and description of the theme, and whether it is always light or always dark. */
export function NameFields({ editor, bases }: NameFieldsProps) {
  const { name, description, options } = editor;
  return (
    <header className="theme-name">
      <TextField
        class="field title quiet-field"
        value={name}
        placeholder="Name"
        maxLength={MAX_NAME}
        onChange={text => send("edit", "name", text)}
      />
      <Dropdown
        title="Light and dark"
        showsTitle={false}
        value={options.base}
        options={bases}
        onChange={base => send("edit", "base", base as ThemeChoices["base"])}
      />
      <TextField
        class="field quiet-field"
        value={description}
        placeholder="Description (optional)"
        label="Description"
        maxLength={MAX_DESCRIPTION}
        onChange={text => send("edit", "description", text)}
      />
      <p className="caption">Always light or always dark wins when Light or dark in Auto & access is System.</p>
    </header>
  );
}
