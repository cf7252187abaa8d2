import { shortcut } from "../../controls/shortcut";

/** Shortcut that several help topics list. */
export const EDIT = shortcut("Ctrl+E", "Edit the selected record");
