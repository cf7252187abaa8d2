import { type KeyboardEvent, useId } from "react";
import type { AppearanceState, ThemeCard } from "../../core/appearance/appearanceView";
import { classes } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "./send";

interface ThemeMenuProps {
  readonly card: ThemeCard;
  readonly state: AppearanceState;
}

/** Menu with all actions for a theme. The browser opens it, and closes it on Escape or a click outside. */
export function ThemeMenu({ card, state }: ThemeMenuProps) {
  const menuID = useId();
  return (
    <>
      <button
        type="button"
        className="button plain icon-button"
        aria-label={`${card.name} actions`}
        aria-haspopup="menu"
        title="Customize, share and more"
        popoverTarget={menuID}
      >
        <Icon name="ellipsis.circle" size={16} />
      </button>
      <div
        id={menuID}
        className="theme-menu lines-between"
        popover="auto"
        role="menu"
        aria-label={card.name}
        tabIndex={-1}
        onKeyDown={moveInMenu}
      >
        {actions(card, state).map((group, place) => (
          <div key={group[0]?.title} ref={place === 0 ? focusFirst : undefined}>
            {group.map(action => (
              <Item key={action.title} action={action} />
            ))}
          </div>
        ))}
      </div>
    </>
  );
}

/** Makes the browser focus the first item each time the menu opens. React's `autoFocus` would work only once. */
function focusFirst(group: HTMLElement | null): void {
  group?.firstElementChild?.setAttribute("autofocus", "");
}

interface Action {
  readonly title: string;
  /** Why the action isn't available. Missing or false if it is. */
  readonly obstacle?: string | false;
  readonly isDestructive?: boolean;
  readonly run: () => void;
}

function Item({ action: { title, obstacle, isDestructive, run } }: { readonly action: Action }) {
  return (
    <button
      type="button"
      role="menuitem"
      className={classes("button", isDestructive && "destructive")}
      disabled={Boolean(obstacle)}
      title={obstacle || undefined}
      onClick={event => {
        event.currentTarget.closest<HTMLElement>("[popover]")?.hidePopover();
        run();
      }}
    >
      {title}
    </button>
  );
}

/** Groups of menu items, separated by lines. */
function actions({ id, isPreset }: ThemeCard, state: AppearanceState): readonly (readonly Action[])[] {
  const { editor, canAddTheme, themeCount } = state;
  const unsaved = editor?.isUnsaved && "Save or discard the theme you're customizing first.";
  const full = !canAddTheme && themeCount;
  const own: readonly Action[] = [{ title: "Delete…", isDestructive: true, run: () => send("deleteTheme", id) }];
  return [
    [
      { title: "Use", run: () => send("useTheme", id) },
      {
        title: isPreset ? "Customize a copy" : "Customize",
        obstacle: unsaved || (isPreset && full),
        run: () => send("customize", id),
      },
      { title: "Duplicate", obstacle: unsaved || full, run: () => send("duplicate", id) },
    ],
    [
      { title: "Copy share code", run: () => send("copyShareCode", id) },
      { title: "Export theme file…", run: () => send("exportTheme", id) },
    ],
    ...(isPreset ? [] : [own]),
  ];
}

function moveInMenu(event: KeyboardEvent<HTMLElement>): void {
  event.stopPropagation(); // Prevents the arrow keys from moving between the themes.
  if (event.key === "Tab") event.currentTarget.hidePopover(); // Tab then moves on from the menu's button.
  const items = [...event.currentTarget.querySelectorAll<HTMLElement>(":enabled")];
  const place = items.indexOf(event.target as HTMLElement);
  const next = { ArrowDown: place + 1, ArrowUp: place - 1, Home: 0, End: -1 }[event.key];
  if (next === undefined) return;
  event.preventDefault();
  items.at(next % items.length)?.focus();
}
