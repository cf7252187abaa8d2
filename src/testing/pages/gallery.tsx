/*
 * Draws the shared controls on one page for tests to look at and operate. A table shows each
 * control once per look; below it stand sheets, tabs, a list and a detail pane that keep their own
 * state. What is done to a control goes through post() to the bridge under a name, where a test
 * can read it. In the other direction, the test pushes a state that Sheets receives, which sets
 * the rate, the open overlays and the theme of the page.
 */
import { memo, type ReactNode, useEffect, useRef, useState } from "react";
import { createRoot } from "react-dom/client";
import type { WornTheme } from "../../core/appearance/themeStyle";
import type { PageBridge } from "../../core/bridge/pageBridge";
import { useTheme } from "../../renderer/appearance/useTheme";
import { sender } from "../../renderer/bridge/bridge";
import { Button, Card, Checkbox, Dropdown, IconButton, Segmented, Spinner } from "../../renderer/controls/controls";
import { CommitField, TextField } from "../../renderer/controls/fields";
import { trapTab, useModal, watchFocus } from "../../renderer/controls/focus";
import { Icon, SwapIcon } from "../../renderer/controls/icons";
import { KeyHint, ShortcutTable } from "../../renderer/controls/keys";
import { inFull } from "../../renderer/controls/lists";
import { Overlay } from "../../renderer/controls/overlay";
import { Slider } from "../../renderer/controls/slider";
import { Whose } from "../../renderer/controls/whose";

/**
 * A global that the page must be given before it runs; this line declares its type and creates
 * nothing.
 */
declare const tessan: PageBridge;

/**
 * The cast lets any name through, since control names such as "Main button" are not intents of the
 * app.
 */
const send = sender() as (name: string, ...args: readonly unknown[]) => void;

/** Returns a callback that sends its arguments to the test, under the control's name. */
const post =
  (name: string) =>
  (...args: readonly unknown[]) =>
    send(name, ...args);

/**
 * Shared by the segments and the dropdown, so both show the same choice.
 */
const PAPERS = [
  { value: "letter", title: "Letter" },
  { value: "a4", title: "A4" },
] as const;

/**
 * Functions rather than elements, because the table draws a control five times and one of these is
 * disabled. The key labels the row, marks it for the test and is also the name the control posts
 * under, so the three have to be changed together.
 */
const CONTROLS: Readonly<Record<string, (disabled: boolean) => ReactNode>> = {
  "Main button": disabled => (
    <Button kind="primary" disabled={disabled} onClick={post("Main button")}>
      Create quote
    </Button>
  ),
  Button: disabled => (
    <Button disabled={disabled} onClick={post("Button")}>
      <Icon name="doc.on.doc" /> Copy SKU
    </Button>
  ),
  "Small button": disabled => (
    <Button small disabled={disabled} onClick={post("Small button")}>
      Replace
    </Button>
  ),
  "Plain button": disabled => (
    <Button kind="plain" disabled={disabled} onClick={post("Plain button")}>
      Open in Zoho
    </Button>
  ),
  "Removing button": disabled => (
    <Button destructive disabled={disabled} onClick={post("Removing button")}>
      Remove line
    </Button>
  ),
  "Removing main button": disabled => (
    <Button kind="primary" destructive disabled={disabled} onClick={post("Removing main button")}>
      Clear quote
    </Button>
  ),
  "Icon button": disabled => (
    <IconButton symbol="gearshape" title="Settings" disabled={disabled} onClick={post("Icon button")} />
  ),
  // The value is fixed, here and in the controls below: a click is posted, but the box does not
  // become ticked. This keeps the picture the same however often a test uses it.
  Checkbox: disabled => <Checkbox checked={false} label="Assembled" disabled={disabled} onChange={post("Checkbox")} />,
  "Ticked checkbox": disabled => (
    <Checkbox checked label="In stock" disabled={disabled} onChange={post("Ticked checkbox")} />
  ),
  Segments: disabled => (
    <Segmented label="Paper" value="letter" options={PAPERS} disabled={disabled} onChange={post("Segments")} />
  ),
  Dropdown: disabled => (
    <Dropdown title="Paper" value="letter" options={PAPERS} disabled={disabled} onChange={post("Dropdown")} />
  ),
  "Text field": disabled => (
    <TextField value="" placeholder="Company" width={140} disabled={disabled} onChange={post("Text field")} />
  ),
  // The text is fixed along with the value, so it says 100% even after the slider was moved.
  Slider: disabled => (
    <Slider
      title="Corners"
      value={1}
      range={[0, 2, 0.25]}
      valueText="100%"
      width={160}
      disabled={disabled}
      onChange={post("Slider")}
    />
  ),
};

/**
 * Of these, "disabled" alone changes the control that is drawn. The cells for hover, pressed and
 * focus get the same control as "rest", and it is for the test to point at, press or focus it
 * there.
 */
const LOOKS = ["rest", "hover", "pressed", "focus", "disabled"] as const;

/**
 * A test finds a cell by two attributes, the row's data-control and the cell's data-look: "Slider"
 * with "hover" is one slider of its own. Whose gets the look as a name, which sets apart five
 * controls that otherwise have the same label.
 */
function Looks() {
  return (
    <table>
      <thead>
        <tr>
          <td />
          {LOOKS.map(look => (
            <th key={look} scope="col" className="section-label">
              {look}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {Object.entries(CONTROLS).map(([name, control]) => (
          <tr key={name} data-control={name}>
            <th scope="row" className="caption">
              {name}
            </th>
            {LOOKS.map(look => (
              <td key={look} data-look={look}>
                <Whose name={look}>{control(look === "disabled")}</Whose>
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  );
}

/**
 * The last row has a long name and a price in four digits, to show how a row copes when its texts
 * need more room than those of its neighbours.
 */
const ROWS = [
  { name: "30″ White Shaker Base Cabinet", sku: "B30_WS", price: "189.00", stock: "18 in stock" },
  { name: "30″ White Shaker Base Cabinet · Assembled", sku: "B30_WSx", price: "234.00", stock: "6 in stock" },
  {
    name: "30″ × 15″ White Shaker Bridge Wall Cabinet with soft-close hinges",
    sku: "W3015_WS",
    price: "1,149.00",
    stock: "5 in stock",
  },
];

/** Controls that show a selected item, such as tabs. */
function Chosen() {
  // Belongs to the tabs alone. The chips and the pin below have a fixed pressed state, so clicking
  // them posts a name and changes nothing on the page.
  const [chosen, choose] = useState("Items");
  return (
    <div className="line">
      <div className="mode-tabs" role="tablist" aria-label="Search">
        {["Items", "Customers"].map(name => (
          <button key={name} type="button" role="tab" aria-selected={name === chosen} onClick={() => choose(name)}>
            {name}
          </button>
        ))}
      </div>
      {["B30_WS", "B30_GS"].map((sku, place) => (
        <Button key={sku} small pressed={place === 0} class="list-chip" onClick={post(sku)}>
          <strong>{sku}</strong> · $189.00
        </Button>
      ))}
      <Button kind="plain" pressed class="icon-button" label="Keep open" onClick={post("Pin")}>
        <Icon name="pin.fill" size={16} />
      </Button>
    </div>
  );
}

function List() {
  // Starts with the second row, so that a selected row is seen with a neighbour above and below.
  // SKUs serve as keys and as the selection, so they must differ between rows.
  const [selected, select] = useState("B30_WSx");
  return (
    <div className="list" role="listbox" aria-label="Items">
      {ROWS.map(({ name, sku, price, stock }) => (
        <div
          key={sku}
          role="option"
          tabIndex={0}
          className="row"
          aria-selected={sku === selected}
          {...inFull(name)}
          onClick={() => select(sku)}
          onKeyDown={() => select(sku)}
        >
          <strong>{name}</strong>
          <span className="figure">
            <small>$</small> {price}
          </span>
          <span className="caption">{sku}</span>
          <span className="caption figure">{stock}</span>
        </div>
      ))}
    </div>
  );
}

function Detail() {
  // Kept here so that a click really swaps the icon, which a fixed value could not show.
  const [isPinned, pin] = useState(false);
  return (
    <section className="detail">
      <div>
        <h2 className="title">30″ White Shaker Base Cabinet</h2>
        <p className="caption">B30_WS · Ready to assemble</p>
      </div>
      <div className="line">
        <span className="badge">New</span>
        <span className="badge success">Paid</span>
        <span className="badge warning">Due today</span>
        <span className="badge danger">Out of stock</span>
        <Spinner />
        <Spinner mini />
        <Button small kind="plain" label="Pin" onClick={() => pin(!isPinned)}>
          <SwapIcon name={isPinned ? "pin.fill" : "pin"} size={12} />
        </Button>
        <KeyHint keys="Ctrl+K" label="Commands" />
        <Button kind="primary" onClick={post("Check out")}>
          Check out
        </Button>
      </div>
      <Card>Plywood cabinet box with solid wood door. Soft-close hardware.</Card>
      <Card tint="var(--warning)">Prices are 2 days old.</Card>
      <h3 className="section-label">Keys</h3>
      <ShortcutTable
        shortcuts={[
          { keys: "", action: "Searching" },
          { keys: "↑ ↓", action: "Select a result" },
          { keys: "Ctrl+Shift+C", action: "Copy the SKU" },
        ]}
      />
    </section>
  );
}

/** Redrawn only if the value changes, like a line of a long list. */
const Rate = memo(({ value }: { readonly value: string }) => (
  <CommitField label="Rate" value={value} width={90} onCommit={post("rate")} onText={post("typing")} />
));

/**
 * All fields are optional, so an empty object is a valid state and stands for the page before the
 * test has sent anything.
 */
interface GalleryState extends Partial<WornTheme> {
  readonly rate?: string;
  readonly overlays?: readonly string[];
}

/** Sheets with controls, whose values the test sets. */
function Sheets() {
  // A pushed state replaces the last one whole. Leaving out "overlays" therefore closes them, and
  // leaving out "rate" brings back 189.00.
  const [{ rate = "189.00", overlays = [], theme, themeID }, setState] = useState<GalleryState>({});
  // Kept apart from the pushed state: these sheets open by a click on the page, so a push from the
  // test does not close them.
  const [open, setOpen] = useState<readonly string[]>([]);
  // The empty list makes this subscribe once and not at each redraw. A null state counts as an
  // empty one.
  useEffect(() => tessan.onState(state => setState(state ?? {})), []);
  useTheme(theme, themeID, "gallery");
  // Removes the name if it is there and otherwise adds it: with "Edit" open, toggling "Wait" opens
  // both, and toggling "Edit" again leaves "Wait".
  const toggle = (name: string) =>
    setOpen(open.includes(name) ? open.filter(other => other !== name) : [...open, name]);
  // Rate gets nothing but a string, so opening a sheet or an overlay here leaves it undrawn while
  // the rate is the same; a callback made here and passed to it would undo that. In the Edit
  // sheet, the disabled checkbox and the hidden file input cannot take the focus, so Tab has to go
  // round between "First" and "Last".
  return (
    <div className="line sheets">
      <Rate value={rate} />
      {["Lower", "Upper"].map(name => overlays.includes(name) && <Question key={name} name={name} />)}
      <Button onClick={() => toggle("Edit")}>Edit</Button>
      <Button onClick={() => toggle("Wait")}>Wait</Button>
      {open.includes("Edit") && (
        <Sheet name="Edit">
          <Button onClick={post("First")}>First</Button>
          <Checkbox checked={false} label="Middle" disabled onChange={post("Middle")} />
          <TextField value="" label="Last" onChange={post("Last")} />
          <input type="file" hidden />
        </Sheet>
      )}
      {open.includes("Wait") && <Sheet name="Wait">Reading…</Sheet>}
    </div>
  );
}

function Question({ name }: { readonly name: string }) {
  // Names the field as the one to get the focus first, although the button comes before it in the
  // page's order.
  const field = useRef<HTMLInputElement>(null);
  return (
    <Overlay label={name} firstFocus={field}>
      <div className="sheet">
        <Button onClick={post(name)}>{name} button</Button>
        <TextField value="" label={`${name} field`} inputRef={field} onChange={post(name)} />
      </div>
    </Overlay>
  );
}

function Sheet({ name, children }: { readonly name: string; readonly children: ReactNode }) {
  // Read when a key is pressed, by which time the element is there; during the first draw it is
  // still null.
  const box = useRef<HTMLDivElement>(null);
  // Can be constantly true, because the sheet is in the page just as long as it is open.
  useModal(true);
  // The tabIndex of -1 lets a script focus the box while Tab passes it by. The "Wait" sheet relies
  // on this, as it has no control that could take the focus.
  return (
    <div
      ref={box}
      role="dialog"
      aria-label={name}
      className="line card"
      tabIndex={-1}
      onKeyDown={event => trapTab(event, box.current)}
    >
      {children}
    </div>
  );
}

// Started before anything is drawn, so that it is already watching when the first control gets the
// focus.
watchFocus();
const root = document.getElementById("app");
// Without the element nothing is drawn, and no error is raised.
if (root) {
  createRoot(root).render(
    <main className="gallery">
      <h1 className="title">Controls</h1>
      <Looks />
      <Sheets />
      <Chosen />
      <div className="panes">
        <List />
        <Detail />
      </div>
    </main>,
  );
}
