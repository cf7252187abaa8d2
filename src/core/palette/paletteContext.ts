import type { SearchMode } from "../panel/searchMode";
import type { PaletteFamilyMember } from "./paletteFamilies";

/** The facts by which rows are offered and worded. */
export interface PaletteContext {
  readonly canSearch: boolean;
  readonly isDemo: boolean;
  readonly mode: SearchMode;
  /** These four are about the records of the mode. */
  readonly hasSelection: boolean;
  readonly needsAccess: boolean;
  readonly isSyncing: boolean;
  readonly isRefreshing: boolean;
  readonly isPinned: boolean;
  readonly isDark: boolean;
  readonly themeDraftUnsaved: boolean;
  readonly themes: readonly PaletteFamilyMember[];
  readonly themeInUse: string;
  readonly helpTopics: readonly PaletteFamilyMember[];
}
