/*
 * Shows the looks of a theme above its scrolling options and the foot. The light or dark scheme
 * chosen in the previews is local state, and it selects which look's colours the two colour
 * sections edit. The names, the generator, the option groups and the custom CSS don't get the
 * scheme, so they stay the same when it is switched.
 */
import { useState } from "react";
import type { AppearanceState, ThemeEditor as Editor } from "../../../core/appearance/appearanceView";
import { TabPage } from "../tabPage";
import { useScheme } from "../useScheme";
import { CustomCSS } from "./customCSS";
import { EditorFoot } from "./editorFoot";
import { Generator } from "./generator";
import { Looks } from "./looks";
import { MainColors } from "./mainColors";
import { MoreColors } from "./moreColors";
import { NameFields } from "./nameFields";
import { OptionGroups } from "./optionGroups";

interface ThemeEditorProps {
  readonly editor: Editor;
  readonly choices: AppearanceState["choices"];
}

/** Editor for one theme. The previews and the save buttons stay visible while the options scroll. */
export function ThemeEditor({ editor, choices }: ThemeEditorProps) {
  const shown = useScheme();
  // `shown` is just the initial value. If the page later turns from light to dark, the editor
  // stays on the scheme being edited, while `Looks` receives both values.
  const [scheme, setScheme] = useState(shown);
  const look = editor.looks[scheme];
  return (
    <div className="theme-editor">
      <Looks editor={editor} scheme={scheme} shown={shown} onChoose={setScheme} />
      <TabPage class="theme-options">
        <NameFields editor={editor} bases={choices.base} />
        <Generator seed={editor.seed} session={editor.session} />
        <MainColors colors={look.colors} scheme={scheme} />
        <MoreColors colors={look.moreColors} scheme={scheme} />
        <OptionGroups editor={editor} choices={choices} />
        <CustomCSS css={editor.options.customCSS} length={editor.customCSSLength} />
      </TabPage>
      <EditorFoot editor={editor} />
    </div>
  );
}
