import { LARGE_TEXT, type Shot } from "../shot";
import { helpShowing } from "../states/helpStates";

const HELP = { width: 820, height: 560 };
const SMALLEST_HELP = { width: 680, height: 440 };

export const SHOTS: readonly Shot[] = [
  { name: "help", state: helpShowing(), viewport: HELP },
  { name: "help-search", state: helpShowing("ctrl k"), viewport: HELP },
  { name: "help-long", state: helpShowing("", "troubleshooting"), viewport: SMALLEST_HELP },
  { name: "help-keys", state: helpShowing("", "shortcuts"), viewport: { width: 1200, height: 1000 } },
  { name: "help-quote", state: helpShowing("", "quote"), viewport: { width: 820, height: 1100 } },
  { name: "help-quote-small", state: helpShowing("", "quote-totals"), viewport: SMALLEST_HELP },
  { name: "help-none", state: helpShowing("walnut"), viewport: SMALLEST_HELP },
  {
    name: "help-asked-large-text",
    state: { ...helpShowing("the customer wants her money back for two cabinets"), ...LARGE_TEXT },
    viewport: SMALLEST_HELP,
  },
  {
    name: "help-large-text",
    state: { ...helpShowing("", "assembled"), ...LARGE_TEXT },
    viewport: SMALLEST_HELP,
  },
];
