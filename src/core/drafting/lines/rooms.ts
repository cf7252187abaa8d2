import { spokenNumbers } from "../../values/spokenNumbers";
import { phrases } from "../words/phrases";

const ROOM = phrases(
  "kitchen|(bath|laundry|mud|powder|)( |-|)room|bath|laundry|galley|island|bar|run|wall(?! (cabinet|end|unit)*)",
);
const FEET = String.raw`([5-9]|1\d|20)`;
/** How large it is, or what stands where. */
const LAYOUT = phrases(
  String.raw`\d+( |-|)(foot|feet|ft)|(l|u)( |-)shape*`,
  // Not the size of a cabinet.
  `${FEET}'( |)(by|x)( |)${FEET}`,
  "(sink|fridge|refrigerator|range|stove|dishwasher) …3 (under|on|in|by|next|left|right|across)",
  "double (vanity|sink)|(whole|full|entire|basic|galley) (kitchen|bath|bathroom)",
);

/** "A ten by ten kitchen, sink under the window": the cabinets for it are left to the AI. */
export function isRoomDescribed(heard: readonly string[]): boolean {
  return heard.some(reading => {
    const text = spokenNumbers(reading.toLowerCase());
    return ROOM.test(text) && LAYOUT.test(text);
  });
}
