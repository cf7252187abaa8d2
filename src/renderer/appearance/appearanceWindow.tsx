/*
 * Draws the window with its tabs and a place for notices. The chosen tab is local state, but
 * opening a theme for customizing, seen as a new editor session in the app state, overrides it.
 * Only the chosen tab's content is mounted, so switching tabs discards what the previous one keeps
 * locally.
 */
import { useState } from "react";
import type { AppearanceState } from "../../core/appearance/appearanceView";
import { Button, Segmented } from "../controls/controls";
import { Icon } from "../controls/icons";
import { AccessTab } from "./accessTab";
import { CustomizeTab } from "./editor/customizeTab";
import { send } from "./send";
import { ThemesTab } from "./themesTab";
import { useSaveKey } from "./useSaveKey";

/**
 * The Tab type is derived from these rows, so `as const` is needed to keep each value a literal.
 */
const TABS = [
  { value: "themes", title: "Themes", Content: ThemesTab },
  { value: "customize", title: "Customize", Content: CustomizeTab },
  { value: "access", title: "Auto & access", Content: AccessTab },
] as const;

type Tab = (typeof TABS)[number]["value"];

export function AppearanceWindow({ state }: { readonly state: AppearanceState }) {
  const [tab, setTab] = useTab(state.editor?.session ?? null);
  useSaveKey();
  return (
    <div className="appearance" data-place tabIndex={-1}>
      <header className="line-below">
        <Icon name="paintpalette" size={24} class="accent" />
        <div>
          <h1 className="title">Appearance</h1>
          <p className="caption">Themes, light and dark, and accessibility for every Tessan window.</p>
        </div>
        <Segmented label="Section" value={tab} options={TABS} onChange={setTab} />
      </header>
      {TABS.map(({ value, Content }) => value === tab && <Content key={value} state={state} />)}
      <div className="appearance-notice">{state.notice && <Notice text={state.notice} />}</div>
    </div>
  );
}

/** Switches to the Customize tab when a theme is opened for customizing. */
function useTab(session: number | null): readonly [tab: Tab, setTab: (tab: Tab) => void] {
  const [{ tab, shown }, set] = useState({ tab: firstTab(session), shown: session });
  // Sets state while rendering, so React renders again at once with the new tab. It stops there
  // because shown then equals session. For example, a change from 4 to 5 opens Customize, while a
  // change to null leaves the tab as it is.
  if (session !== shown) set({ tab: session === null ? tab : "customize", shown: session });
  return [tab, next => set({ tab: next, shown: session })];
}

function firstTab(session: number | null): Tab {
  return session === null ? "themes" : "customize";
}

function Notice({ text }: { readonly text: string }) {
  return (
    <>
      <Icon name="info.circle" size={16} class="accent" />
      <p className="selectable" data-news>
        {text}
      </p>
      <Button small onClick={() => send("dismissNotice")}>
        Dismiss
      </Button>
    </>
  );
}
