/*
 * Shows the built-in themes and the user's own as two lists of tiles, and moves the focus between
 * them with the arrow keys. The key handler sits on the section and reads the tiles from the page,
 * so both lists act as one sequence and no focus state is kept in React.
 */
import type { KeyboardEvent } from "react";
import type { AppearanceState, ThemeCard } from "../../core/appearance/appearanceView";
import { ignoreHeldKey } from "../controls/sheetKeys";
import { ThemeTile } from "./themeTile";
import { useScheme } from "./useScheme";

/** Lists all themes. The arrow keys move between them. */
export function Gallery({ state }: { readonly state: AppearanceState }) {
  const { presets, themes, themeCount } = state;
  const scheme = useScheme();
  const tile = (card: ThemeCard) => <ThemeTile key={card.id} {...{ card, scheme, state }} />;
  return (
    <section className="gallery" aria-label="Themes" onKeyDownCapture={ignoreHeldKey} onKeyDown={moveAmongThemes}>
      <h2 className="section-label">Built in</h2>
      <ul>{presets.map(tile)}</ul>
      <h2 className="section-label">Yours</h2>
      {themes.length > 0 ? (
        <ul>{themes.map(tile)}</ul>
      ) : (
        <p className="card">
          Themes you make, copy, or import appear here. Choose New theme to start from the one in use, or Customize on
          any theme's menu.
        </p>
      )}
      {themeCount && <p className="caption">{themeCount}</p>}
    </section>
  );
}

/** Moves the focus to the next theme in the arrow's direction, and there to the same button as before. */
function moveAmongThemes(event: KeyboardEvent<HTMLElement>): void {
  const { key, target, currentTarget } = event;
  const from = (target as Element).closest("li");
  // Keys with Ctrl, Alt or Shift keep their usual effect, as do keys pressed outside a tile.
  if (!from || !key.startsWith("Arrow") || event.ctrlKey || event.altKey || event.shiftKey) return;
  event.preventDefault();
  const next = neighbour([...currentTarget.querySelectorAll("li")], from, key);
  const controls = [...from.querySelectorAll("button")];
  // If the focus isn't on a button of the tile, `indexOf` gives -1, which becomes the first
  // button. Nothing happens if there is no next tile or it has no button in that place.
  next?.querySelectorAll("button")[Math.max(0, controls.indexOf(target as HTMLButtonElement))]?.focus();
}

/**
 * Left and right follow the order in the page, and give undefined beyond the first or last tile.
 * Up and down compare positions on screen, because the number of tiles in a row depends on the
 * layout.
 */
function neighbour(tiles: readonly Element[], from: Element, key: string): Element | undefined {
  if (key === "ArrowLeft") return tiles[tiles.indexOf(from) - 1];
  if (key === "ArrowRight") return tiles[tiles.indexOf(from) + 1];
  const { left, top } = from.getBoundingClientRect();
  const way = key === "ArrowDown" ? 1 : -1;
  const distances = tiles.map(tile => {
    const place = tile.getBoundingClientRect();
    const rows = (place.top - top) * way;
    // Rows outweigh columns, because a pixel of height counts as much as the window's width. In a
    // window 1000 pixels wide, a tile 200 below and 300 aside scores 200300, and one 400 straight
    // below scores 400000, so the nearer row wins. Tiles in the same row or behind are excluded;
    // the 1 pixel of tolerance absorbs rounding.
    return rows > 1 ? rows * innerWidth + Math.abs(place.left - left) : Number.POSITIVE_INFINITY;
  });
  const nearest = Math.min(...distances);
  // Without a tile in that direction, the minimum is infinite and the focus stays where it is.
  return Number.isFinite(nearest) ? tiles[distances.indexOf(nearest)] : undefined;
}
