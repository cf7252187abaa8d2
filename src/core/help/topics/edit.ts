import { shortcut } from "../../controls/shortcut";

/** Shortcut listed in every help topic about editable records. */
export const EDIT = shortcut("Ctrl+E", "Edit the selected record");
