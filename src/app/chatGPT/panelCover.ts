import type { AppModel } from "../appModel";

/** The panel's window, as far as ChatGPT has to do with it. */
export interface PanelScreen {
  readonly isPanelVisible: boolean;
  /** A sheet or a box waits for the person. */
  readonly isPanelModal: boolean;
  /** Somebody is typing or clicking in it. */
  readonly isPanelUnderHands: boolean;
  /** What a box over the panel is about, such as "Finish in Tessan", or null. */
  readonly panelQuestion: string | null;
  /** Brings the panel to the front, and leaves the keyboard where it is. */
  bringUpPanel(): void;
}

/** The first that is open names what the person has to finish. */
const NAMES: readonly (readonly [string, (app: AppModel) => boolean])[] = [
  ["The tour", ({ tour }) => tour.isShown],
  ["The command palette", ({ palette }) => palette.isOpen],
  ["Toe kick & molding", ({ trim }) => trim.isOpen],
  ["Replace lines", ({ replace }) => replace.isOpen],
  ["Edit customer", ({ editors }) => editors.customer.isOpen],
  ["Paste a list", ({ list }) => list.isOpen],
  ["Describe a quote", ({ drafting }) => drafting.isOpen],
  ["Sales orders", ({ salesOrders }) => salesOrders.pipeline.isOpen],
  ["Pickups", ({ pickups }) => pickups.schedule.isOpen],
  ["An email or text", ({ messages }) => messages.form !== null],
  ["Edit item", ({ editors }) => editors.item.isOpen],
  ["Edit package", ({ editors }) => editors.package.isOpen],
  ["An editor", ({ editors }) => editors.open !== null],
  // It lies beside the invoices, and is lost when another record is selected.
  ["A refund", ({ refunds }) => refunds.editing.screen !== null],
];

/** What lies over the panel, or null. Meanwhile ChatGPT only reads. */
export function panelCover(app: AppModel, { panelQuestion, isPanelModal }: PanelScreen): string | null {
  if (panelQuestion !== null) return panelQuestion;
  const [name] = NAMES.find(([, isOpen]) => isOpen(app)) ?? [];
  const isCovered = isPanelModal || app.covers.hasOpenSheet || app.covers.blocksPanelShortcuts;
  return name ?? (isCovered ? "A sheet" : null);
}
