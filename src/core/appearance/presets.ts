/*
 * Builds the built-in themes once, when the module is loaded, and looks them up by ID. Except for
 * the default theme, each entry gives `preset` a day palette, a night palette and, where needed,
 * options that replace the defaults. `palette` assigns colours by position, so each text needs
 * eleven values with single spaces between them. One value too few leaves the last colour
 * undefined without an error. The night palette of Navy adds two translucent extra colours, which
 * would otherwise be derived from the main ones.
 */
import { defaultTheme, palette, preset, type Theme } from "./theme";

/** Built-in themes, in the order in which the gallery shows them. Similar themes aren't neighbours. */
export const PRESETS: readonly Theme[] = [
  defaultTheme(),
  preset(
    "white-shaker",
    "White Shaker",
    "Cobalt blue, on clean white by day and near-black by night.",
    palette("#ffffff #f3f4f6 #ffffff #14161b #5c6169 #084fba #0c55c3 #ffffff #935000 #b71a18 #1d7635"),
    palette("#151617 #0f0f10 #1d1e1f #eaebec #a5a8ab #88b6fa #1452b6 #ffffff #fab45f #fa8880 #7cd591"),
    { roundness: 0.5, buttons: "flat", shadows: "none" },
  ),
  preset(
    "natural-oak",
    "Natural Oak",
    "Oiled oak, on warm cream by day and umber by night.",
    palette("#f8f2e8 #f3eadb #fefcf7 #2b221a #695b4b #754b1a #754b1a #ffffff #ab4500 #a91515 #1c6c31"),
    palette("#332c27 #2b2520 #3c342d #efebe2 #bdb3a5 #ecc980 #744f25 #ffffff #ffa159 #f98f87 #83dc97"),
  ),
  preset(
    "navy",
    "Navy",
    "Navy on cool white by day, and brass on navy by night.",
    palette("#d9e0eb #edf0f6 #ffffff #142139 #48566f #1d3c79 #1b3568 #ffffff #884700 #a71313 #126630"),
    {
      ...palette("#121b2a #192232 #202a3c #e7ebf2 #a4afbf #e5cb8d #dbc184 #141f33 #ffa65e #fc928a #7ce0a2"),
      selection: "#8fb0f033",
      accentSoft: "#8fb0f029",
    },
    { headingWeight: "bold" },
  ),
  preset(
    "espresso",
    "Espresso",
    "Dark coffee on linen by day, and tan on near-black by night.",
    palette("#e2d9cf #eee9e2 #fbf8f4 #231813 #5f4c43 #633322 #44281e #ffffff #844500 #a2080c #10602d"),
    palette("#130e0c #1a1512 #241c19 #ede7df #afa297 #eabd9a #e1bc9d #1b1412 #fcb442 #f9786c #7cd591"),
  ),
  preset(
    "sage",
    "Sage",
    "Deep green, on pale sage by day and evergreen by night.",
    palette("#edf2ec #e3ebe2 #fbfdfa #1c241d #525e54 #24563d #275840 #ffffff #8b4b00 #a91515 #14711d"),
    palette("#242d27 #1d2520 #2b342e #e8ede7 #aab4aa #afdbb4 #306148 #ffffff #fbb961 #f98f87 #72e97f"),
    { roundness: 1.5 },
  ),
  preset(
    "black-cherry",
    "Black Cherry",
    "Ripe cherry, on warm white by day and dark plum by night.",
    palette("#f7f3f2 #f0ebe9 #fffdfc #291a20 #6a585e #7f204a #7a1f47 #ffffff #915100 #c11f00 #1d7339"),
    palette("#2b1f24 #23181d #33262b #f0e9ec #b7aaaf #efaecc #8a3150 #ffffff #fbb961 #ff8068 #7bd997"),
  ),
  preset(
    "dove-gray",
    "Dove Gray",
    "Violet, on soft gray by day and slate by night.",
    palette("#e1e2e3 #ebebec #f8f8f9 #1f1f22 #56565c #5a3992 #5f3f98 #ffffff #864703 #a50f11 #10652f"),
    palette("#353538 #2f2f32 #3e3e42 #eeeef0 #bdbdc3 #d3befa #65489e #ffffff #fbc77c #ffaba3 #92e8aa"),
    { selection: "fill", borders: "subtle" },
  ),
];

/**
 * Compares the whole ID, including its prefix: "preset:navy" finds Navy, but "navy" gives null, as
 * do the IDs of the user's own themes. The result is the object in `PRESETS` itself, not a copy,
 * so callers must not change it.
 */
export function presetByID(id: string): Theme | null {
  return PRESETS.find(theme => theme.id === id) ?? null;
}
