import type { AppearanceState } from "../../../core/appearance/appearanceView";
import { Button } from "../../controls/controls";
import { send } from "../send";
import { ThemePreview } from "../themePreview";
import { ThemeEditor } from "./themeEditor";

/** Tab for creating and changing themes. All windows show each change at once. */
export function CustomizeTab({ state }: { readonly state: AppearanceState }) {
  const { editor, choices } = state;
  // The key resets the editor when another draft is opened.
  return editor ? <ThemeEditor key={editor.session} editor={editor} choices={choices} /> : <NoDraft state={state} />;
}

function NoDraft({ state }: { readonly state: AppearanceState }) {
  const { activeName, activeIsPreset, canAddTheme, presets, themes } = state;
  const card = [...presets, ...themes].find(({ isInUse }) => isInUse);
  return (
    <div className="empty no-draft">
      {card && (
        <div className="theme-in-use">
          <ThemePreview card={card} scheme="light" />
          <ThemePreview card={card} scheme="dark" />
        </div>
      )}
      <h2>Customize “{activeName}”</h2>
      <p>
        {activeIsPreset && "Built-in themes stay as they are: customizing one makes a copy among your themes. "}
        Changes show in every window as you make them, and are kept when you save.
      </p>
      <Button kind="primary" disabled={activeIsPreset && !canAddTheme} onClick={() => send("customize", null)}>
        {activeIsPreset ? "Customize a copy" : "Customize"}
      </Button>
    </div>
  );
}
