import { loadParts } from "../../renderer/controls/later";
import "../../renderer/panel/panel";

// The app's own page, but with all its sheets there from the start: a test draws one in the first moment.
void loadParts().then(() => import("../../renderer/index"));
