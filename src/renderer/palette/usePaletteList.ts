import { useMemo, useState } from "react";
import type { PaletteFamily } from "../../core/palette/paletteFamilies";
import { type PaletteSection, rankPalette } from "../../core/palette/paletteRanking";
import type { PaletteCommand, PaletteState } from "../../core/palette/paletteView";
import { send } from "../panel/send";

/** Search text, matching commands and highlighted row of the open palette. */
export interface PaletteList {
  readonly query: string;
  /** Group whose commands are listed, such as all themes. Null for all commands. */
  readonly family: PaletteFamily | null;
  readonly sections: readonly PaletteSection[];
  /** Commands of all sections, in the order in which they are shown. */
  readonly rows: readonly PaletteCommand[];
  /** Index of the highlighted row. */
  readonly active: number;
  type(query: string): void;
  highlight(index: number): void;
  enter(family: PaletteFamily | null): void;
  choose(row: PaletteCommand): void;
}

interface Place {
  readonly query: string;
  readonly family: PaletteFamily | null;
  readonly index: number;
  /** ID of the highlighted row. The highlight follows the row if the list changes. */
  readonly rowID: string | undefined;
}

const START: Place = { query: "", family: null, index: 0, rowID: undefined };

export function usePaletteList({ commands, usage }: PaletteState): PaletteList {
  const [now] = useState(Date.now); // Fixed while the palette is open, so that the order of the commands doesn't change.
  const [place, setPlace] = useState(START);
  const { query, family } = place;
  const sections = useMemo(
    () => rankPalette(query, commands, usage, now, family),
    [query, commands, usage, now, family],
  );
  const rows = sections.flatMap(section => section.commands);
  const followed = rows.findIndex(({ id }) => id === place.rowID);
  const active = followed >= 0 ? followed : Math.max(0, Math.min(place.index, rows.length - 1));
  const rowID = rows[active]?.id;

  if (family && !commands.some(({ opens }) => opens === family)) setPlace(START);
  else if (active !== place.index || rowID !== place.rowID) setPlace({ ...place, index: active, rowID });

  const enter = (entered: PaletteFamily | null) => setPlace({ ...START, family: entered });
  return {
    query,
    family,
    sections,
    rows,
    active,
    enter,
    type: typed => setPlace({ ...START, family, query: typed }),
    highlight: index => setPlace(before => ({ ...before, index, rowID: rows[index]?.id })),
    choose: ({ id, opens }) => (opens ? enter(opens) : send("paletteRun", id)),
  };
}
