/** The keys that open the panel from any program. */
export const OPEN_SEARCH_KEYS = "Alt+Space";
