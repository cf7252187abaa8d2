import type { JSONObject } from "../../../core/values/json";
import { foldedWords } from "../../../core/values/text";
import { fieldText } from "../../../core/zoho/fields";
import { type Answer, Refusal, type RouteRequest, type Routes } from "../routes";

export const ADDRESS = "POST /api/tessan/address";
const MOST = 5;

const STREETS = [
  "Maple Street",
  "Maplewood Avenue",
  "Oak Avenue",
  "Mill Road",
  "Lakeview Drive",
  "High Street",
  "Orchard Lane",
  "Elm Court",
  "Foundry Road",
];
const TOWNS = [
  { city: "Columbus", state: "OH", zip: "43215" },
  { city: "Dublin", state: "OH", zip: "43017" },
  { city: "Westerville", state: "OH", zip: "43081" },
];
/** House number of an office building in every street. Its address has a suite. */
const OFFICES = "1200";

/** IDs of address searches in which no suggestion has been chosen yet. */
class Searches {
  readonly open = new Set<string>();
}

/** Simulates a map on which all towns have the same streets, with every house number. */
export const addressRoutes: Routes = {
  [ADDRESS]: {
    scope: "payments",
    answer: request => ("placeId" in request.body ? place(request) : suggestions(request)),
  },
};

function suggestions({ zoho, body }: RouteRequest): Answer {
  const [number = "", ...words] = foldedWords(fieldText(body.input));
  if (!/^\d+$/.test(number) || words.length === 0) return { suggestions: [] };
  zoho.of(Searches).open.add(fieldText(body.session));
  const found = STREETS.flatMap((street, place) => {
    const names = foldedWords(street);
    return words.every((word, index) => names[index]?.startsWith(word)) ? TOWNS.map((_, town) => [place, town]) : [];
  });
  return { suggestions: found.slice(0, MOST).map(([street = 0, town = 0]) => suggestion(number, street, town)) };
}

function suggestion(number: string, street: number, town: number): JSONObject {
  const { city, state } = TOWNS[town] ?? {};
  return {
    placeId: `place-${number}-${street}-${town}`,
    main: `${number} ${STREETS[street]}`,
    secondary: `${city}, ${state}, USA`,
  };
}

/** Returns the chosen address, which ends the search. */
function place({ zoho, body }: RouteRequest): Answer {
  const [, number, street = "", town = ""] = /^place-(\d+)-(\d)-(\d)$/.exec(fieldText(body.placeId)) ?? [];
  if (!number || !zoho.of(Searches).open.delete(fieldText(body.session))) {
    return new Refusal(400, { error: "That place wasn't suggested.", code: "unknown_place" });
  }
  const address = `${number} ${STREETS[Number(street)]}`;
  const unit = number === OFFICES ? { street2: "Suite 100" } : {};
  return { address: { address, ...unit, ...TOWNS[Number(town)], country: "USA" } };
}
