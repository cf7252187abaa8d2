import type { ThemeEditor } from "../../../core/appearance/appearanceView";
import { Button, classes } from "../../controls/controls";
import { KeyHint } from "../../controls/keys";
import { send } from "../send";

/** Tells whether the theme is saved, and has the buttons to save, discard or share it. */
export function EditorFoot({ editor }: { readonly editor: ThemeEditor }) {
  const { id, saveNote, canSave, isUnsaved } = editor;
  return (
    <footer className="editor-foot line-above">
      <p className={classes(canSave ? "caption" : "warning")} data-news={canSave ? undefined : "problem"}>
        {saveNote}
      </p>
      <Button kind="plain" onClick={() => send("copyShareCode", id)}>
        Copy share code
      </Button>
      <Button onClick={() => send("discardDraft")}>{isUnsaved ? "Discard changes" : "Done"}</Button>
      <KeyHint keys="Ctrl+S" />
      <Button kind="primary" locked={!isUnsaved || !canSave} onClick={() => send("saveDraft")}>
        Save
      </Button>
    </footer>
  );
}
