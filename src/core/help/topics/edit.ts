import { shortcut } from "../../controls/shortcut";

/** In every topic on records that can be edited. */
export const EDIT = shortcut("Ctrl+E", "Edit the selected record");
