/*
 * Carries out the Appearance window's commands for whole themes: using, customizing, deleting,
 * sharing and importing them. IDs come as unknown values and are looked up first, so one that
 * isn't found changes nothing. Giving up a changed draft or deleting a theme waits for an answer
 * in a message box. Copying and exporting report how they went in a notice through `themes.say`.
 */
import { writeFile } from "node:fs/promises";
import { basename } from "node:path";
import type { AppModel } from "../../app/appModel";
import type { AppearanceIntents } from "../../core/appearance/appearanceView";
import { MAX_IMPORT_LENGTH, shareCode, themeFile, themeFileName } from "../../core/appearance/shareCode";
import type { Theme } from "../../core/appearance/theme";
import type { IntentTable } from "../../core/bridge/intents";
import { withID } from "../../core/values/lists";
import { withText } from "../bridge/arguments";
import type { Dialogs, Question, SaveFileOptions } from "../desktop/desktop";
import type { FileToOpen, OpenFile } from "../desktop/lastFolder";

/** Message boxes and file dialogs that belong to the Appearance window. */
export interface AppearanceDialogs extends Pick<Dialogs, "saveFile"> {
  readonly openFile: OpenFile;
  ask(question: Omit<Question, "title">): Promise<number>;
}

type ThemeIntents = Pick<
  AppearanceIntents,
  | "useTheme"
  | "newTheme"
  | "customize"
  | "duplicate"
  | "deleteTheme"
  | "copyShareCode"
  | "exportTheme"
  | "importTheme"
  | "importThemeFile"
  | "dismissNotice"
>;

const TYPE = "Tessan theme";
const IMPORTING: FileToOpen = {
  title: "Import theme",
  type: { name: TYPE, extensions: ["json", "txt"] },
  maximumBytes: MAX_IMPORT_LENGTH,
};
const NO_THEME_FILE =
  "Couldn't read that file as a theme. Theme files are small JSON files that Export theme file saves.";

export function themeIntents({ themes, copy }: AppModel, dialogs: AppearanceDialogs): IntentTable<ThemeIntents> {
  const find = (id: unknown) => (typeof id === "string" ? themes.theme(id) : null);
  // Sharing has a lookup of its own, because `shared` also gives a draft that isn't saved, as it
  // looks now.
  const shared = (id: unknown) => (typeof id === "string" ? themes.shared(id) : null);
  return {
    useTheme: async id => {
      const theme = find(id);
      // Choosing the theme that is being customized does nothing, so its draft stays and no
      // question is asked.
      if (!theme || theme.id === themes.draft?.id) return;
      if (themes.hasUnsavedChanges && !(await mayDiscard(dialogs, themes.draft?.name))) return;
      // Reached only if the draft has no unsaved changes or the user has agreed to lose them.
      themes.discardDraft();
      themes.use(theme.id);
    },
    newTheme: () => themes.beginNew(),
    customize: id => {
      const theme = find(id);
      // Null is a request without a particular theme and goes on to `customize`. An ID that isn't
      // found also gives null from `find`, so the ID itself is compared.
      if (theme || id === null) themes.customize(theme);
    },
    duplicate: id => {
      const theme = find(id);
      if (theme) themes.duplicate(theme);
    },
    deleteTheme: async id => {
      // Looks only among the user's own themes. A built-in one isn't in that list, so it is
      // neither asked about nor deleted.
      const theme = withID(themes.settings.themes, find(id)?.id);
      if (theme && (await mayDelete(dialogs, theme.name))) themes.delete(theme.id);
    },
    copyShareCode: async id => {
      const theme = shared(id);
      if (!theme) return;
      const copied = `Copied the share code for “${theme.name}”. Paste it in a message: Tessan on a Mac, a Windows PC, or a phone can import it.`;
      const isCopied = await copy(shareCode(theme), "Share code");
      themes.say(isCopied ? copied : "The share code could not be copied. Try again.");
    },
    exportTheme: async id => {
      const theme = shared(id);
      // No theme means no dialog. A cancelled dialog gives no file, and both cases end at the next
      // line.
      const file = theme && (await dialogs.saveFile(exporting(theme)));
      if (!file) return;
      // Both outcomes are handled here, so a failed write becomes a notice and not a failed
      // request. The notice names the file without its folder.
      await writeFile(file, themeFile(theme)).then(
        () => themes.say(`Saved “${theme.name}” to ${basename(file)}.`),
        () => themes.say("Couldn't save the theme file. Choose another folder."),
      );
    },
    importTheme: withText(text => themes.importText(text)),
    importThemeFile: async () => {
      // If opening fails, the result is a file without bytes, which leads to the same notice as an
      // unreadable one. A cancelled dialog gives no file at all and no notice.
      const file = await dialogs.openFile(IMPORTING).catch(() => ({ bytes: null }));
      // An empty file still has a byte array, which is truthy, so its empty text goes to
      // `importText` too. The decoder replaces invalid bytes instead of throwing.
      if (file?.bytes) themes.importText(new TextDecoder().decode(file.bytes));
      else if (file) themes.say(NO_THEME_FILE);
    },
    dismissNotice: () => themes.say(null),
  };
}

function exporting(theme: Theme): SaveFileOptions {
  return { title: "Export theme", suggestion: themeFileName(theme), type: { name: TYPE, extensions: ["json"] } };
}

async function mayDiscard(dialogs: AppearanceDialogs, name = ""): Promise<boolean> {
  const answer = await dialogs.ask({
    kind: "question",
    message: `Discard your changes to “${name}”?`,
    detail: "The theme you're customizing has changes that aren't saved.",
    buttons: ["Discard Changes", "Keep Editing"],
    defaultButton: 1,
    cancelButton: 1,
  });
  // Only “Discard Changes”, at position 0, gives true. Enter and Escape both lead to “Keep
  // Editing”, so changes aren't lost by a hasty key.
  return answer === 0;
}

async function mayDelete(dialogs: AppearanceDialogs, name: string): Promise<boolean> {
  const answer = await dialogs.ask({
    kind: "warning",
    message: `Delete “${name}”?`,
    detail: "This can't be undone. Copy its share code first if you might want it back.",
    buttons: ["Delete", "Cancel"],
    defaultButton: 1,
    cancelButton: 1,
  });
  // As in `mayDiscard`, the default and the cancel button are both the harmless one, at position
  // 1.
  return answer === 0;
}
