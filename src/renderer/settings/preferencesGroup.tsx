/*
 * Holds the general preferences: the search shortcut, how stock is counted, composite items and
 * opening at login. The controls take their values from `preferences` and send each change as its
 * own command, so there is no save step. Problems with the shortcut or the login setting appear
 * right below their control. "Details" lists the keyboard shortcuts.
 */
import type { PreferenceSettings } from "../../core/settings/settingsView";
import { Checkbox, Dropdown } from "../controls/controls";
import { Group, Problem } from "./group";
import { send } from "./send";

export function PreferencesGroup({ preferences }: { readonly preferences: PreferenceSettings }) {
  const { basis, bases } = preferences;
  const { shortcut, shortcutOptions, shortcutError, login } = preferences;
  // The two error texts are independent of the values beside them, so a control and its problem
  // can show together. `includeCompositeDisabled` locks only the checkbox for composite items.
  // `Keys` receives all preferences through the spread but reads just two of them.
  return (
    <Group label="Preferences" symbol="slider.horizontal.3" details={<Keys {...preferences} />}>
      <Dropdown
        title="Open search"
        class="setting"
        value={shortcut}
        options={shortcutOptions}
        onChange={chosen => send("setShortcut", chosen)}
      />
      {shortcutError && <Problem text={shortcutError} />}
      <Dropdown
        title="Available for sale"
        class="setting"
        value={basis}
        options={bases}
        onChange={chosen => send("setBasis", chosen)}
      />
      <p className="caption">
        Physical follows receives and shipments. Accounting follows bills and invoices. Availability excludes committed
        quantities when Zoho supplies the required fields.
      </p>
      <Checkbox
        label="Include composite items and kits"
        checked={preferences.includeComposite}
        disabled={preferences.includeCompositeDisabled}
        onChange={isOn => send("setIncludeComposite", isOn)}
      />
      <p className="caption">
        Assembled cabinets are composite items. Without them, searches, quotes and lists have RTA cabinets only.
      </p>
      <Checkbox label="Open at login" checked={login.enabled} onChange={enabled => send("setLogin", enabled)} />
      {login.message && <Problem text={login.message} />}
      <p className="caption">Open at login starts the installed copy of Quorvel Tessan when you sign in to Windows.</p>
    </Group>
  );
}

/**
 * The range and the list of modes come from the props and follow any change there. The keys in the
 * last paragraph are written out by hand, so whoever changes one of those shortcuts has to change
 * this text too.
 */
function Keys({ modeShortcutRange, modes }: Pick<PreferenceSettings, "modeShortcutRange" | "modes">) {
  // Each mode's shortcut is the React key of its list item, so two modes must not share a
  // shortcut.
  return (
    <>
      <p className="caption">
        With search open, use {modeShortcutRange} to change mode, or ← and → while the search field is empty. Each keeps
        its own search text, filter, and selection.
      </p>
      <div className="setting">
        Search modes
        <ul className="mode-keys">
          {modes.map(({ title, shortcut }) => (
            <li key={shortcut}>
              {title}
              <kbd className="key-cap">{shortcut}</kbd>
            </li>
          ))}
        </ul>
      </div>
      <p className="caption">
        In Items, Alt+Enter adds or increments the selected item and Alt+Shift+Enter takes one off, removing its line at
        zero. In Customers, Alt+Enter matches only the selected customer in Books and assigns that match to the quote.
        Ctrl+0 opens the quote composer; there, Ctrl+Shift+C copies quote text, Ctrl+Alt+C copies a created quote link,
        Ctrl+Shift+N starts a new-customer quote, Ctrl+Alt+P makes a quote picture, Ctrl+Alt+V pastes a cabinet list,
        Ctrl+Shift+D describes a quote for Claude to draft, Ctrl+Shift+Backspace clears the quote, Ctrl+Z undoes a quote
        edit, a clear included, and Ctrl+Y redoes it (outside a text field, which keeps them for its typing), and
        Ctrl+Enter creates and opens a Books draft.
      </p>
    </>
  );
}
