/*
 * Turns a command ID picked in the palette into a call on the models or the desktop. `openPalette`
 * shows the palette if nothing blocks it. `runPalettePick` looks the ID up again among the
 * commands that are available at that moment, closes the palette, records the use and runs the
 * command. Fixed commands are found in a map by their ID, while a command for one member of a
 * family, such as one theme, is built from the member's own ID.
 */
import { type CommandID, modeCommandID } from "../../core/palette/commandRows";
import { paletteCommand } from "../../core/palette/paletteCommands";
import type { PaletteFamily } from "../../core/palette/paletteFamilies";
import { SearchMode } from "../../core/panel/searchMode";
import type { AppModel } from "../appModel";
import { paletteContext } from "./paletteState";

/** What the palette's commands need from the desktop: other windows, such as Settings, and whether dark mode is on. */
export interface PaletteHost {
  readonly isDark: boolean;
  /** True while a sheet or a message box blocks the panel. The palette doesn't open then. */
  readonly isPanelModal: boolean;
  openSettings(): void;
  openHelp(topicID?: string): void;
  openAppearance(): void;
  openChatGPT(): void;
  startTour(): void;
}

/**
 * Each command gets both arguments and takes what it needs, so a single call in `runPalettePick`
 * serves them all.
 */
type Run = (app: AppModel, host: PaletteHost) => void;

/** What each palette command runs, by command ID. Buttons and shortcuts call the same functions. */
const COMMANDS: { readonly [ID in CommandID]: Run } = {
  "salesOrders.all": ({ salesOrders }) => salesOrders.pipeline.open(),
  "pickups.all": ({ pickups }) => pickups.schedule.open(),
  "shopify.orders": ({ shopifyOrders }) => shopifyOrders.list.open(),
  "sales.history": ({ salesHistory }) => salesHistory.list.open(),
  "square.sales": ({ squareSales }) => squareSales.open("sales"),
  "sel.payment": ({ moneySteps }) => moneySteps.take(),
  "sel.refund": ({ refunds }) => refunds.open(),
  "sel.claimSquare": ({ squareSales }) => squareSales.openClaim(),
  "checkouts.all": ({ checkouts }) => checkouts.list.open(),
  "quote.toggle": ({ quoteActions }) => quoteActions.toggleQuoteComposer(),
  "quote.newCustomer": ({ quoteActions }) => quoteActions.startNewCustomerQuote(),
  "quote.describe": ({ drafting }) => drafting.open(),
  "quote.pasteList": ({ quoteActions }) => quoteActions.requestPasteList(),
  "quote.trim": ({ trim }) => trim.open(false),
  "quote.import": ({ quoteActions }) => quoteActions.requestQuoteImport(),
  "quote.assembled": ({ quote }) => quote.lines.convertAssembly("assembled"),
  "quote.unassembled": ({ quote }) => quote.lines.convertAssembly("unassembled"),
  "quote.picture": ({ quotePictures }) => quotePictures.makeQuotePicture(),
  "quote.copyText": ({ quoteActions }) => quoteActions.copyQuoteDraft(),
  "quote.copySimpleText": ({ quoteActions }) => quoteActions.copyQuoteSimpleText(),
  "quote.copyLink": ({ quoteActions }) => quoteActions.copyCreatedQuoteLink(),
  "quote.create": ({ quote }) => quote.creation.createOrOpen(),
  "quote.openZoho": ({ quote }) => quote.creation.openCreatedInZoho(),
  "quote.plandrel": ({ quote }) => quote.plandrel.openInPlandrel(),
  "quote.undo": ({ quote }) => quote.undo(),
  "quote.redo": ({ quote }) => quote.redo(),
  "quote.clear": ({ quote }) => quote.clear(),
  "sel.add": ({ quoteActions }) => quoteActions.addSelectedToQuote(),
  "sel.copy": ({ search }) => search.records.copySelection(),
  "sel.copyId": ({ search }) => search.records.copyIdentifier(),
  "sel.openZoho": ({ search }) => search.records.openSelectedInZoho(),
  "sel.edit": ({ editors }) => editors.editSelected(),
  "sel.refresh": ({ search }) => search.records.refreshSelected(),
  "sel.pdf": ({ pdf }) => pdf.open(),
  "sel.email": ({ messages }) => messages.messageDocument("email"),
  "sel.text": ({ messages }) => messages.messageDocument("text"),
  "sel.combine": ({ quotePackage }) => quotePackage.begin(),
  "sync.mode": ({ search }) => search.records.sync(),
  "app.pin": ({ pin }) => pin.togglePanelPin(),
  "app.signIn": (_, host) => host.openSettings(),
  "app.demo": ({ connection }) => connection.useDemo(),
  "app.settings": (_, host) => host.openSettings(),
  "app.updates": ({ updates }) => updates.checkForUpdates(),
  "app.chatgpt": (_, host) => host.openChatGPT(),
  "help.open": (_, host) => host.openHelp(),
  "help.tour": (_, host) => host.startTour(),
  "appearance.scheme": ({ preferences }, host) => preferences.change({ appearance: host.isDark ? "light" : "dark" }),
  "appearance.open": (_, host) => host.openAppearance(),
};

/**
 * One function for each family builds the command from the member's ID, so a new theme or help
 * topic needs no entry here. A new family does, or the type check fails.
 */
const MEMBERS: { readonly [Family in PaletteFamily]: (memberID: string) => Run } = {
  "help-topic": topicID => (_, host) => host.openHelp(topicID),
  theme:
    themeID =>
    ({ themes }) => {
      // Gives up an unsaved draft before the switch, without asking here.
      themes.discardDraft();
      themes.use(themeID);
    },
};

/**
 * Each search mode gets a command under the ID that `modeCommandID` builds. `COMMANDS` comes
 * second, so its entry would win if an ID were in both.
 */
const RUNS = new Map<string, Run>([
  ...SearchMode.allCases.map(mode => [modeCommandID(mode), (app: AppModel) => app.search.switchMode(mode)] as const),
  ...Object.entries(COMMANDS),
]);

/** Does nothing while a sheet or form is open. Closes Quick Look, which would cover the palette. */
export function openPalette(app: AppModel, host: PaletteHost): void {
  // Either check is enough to refuse: the first asks the models, the second asks the desktop.
  // Quick Look stays open then, because it is closed only after both have passed.
  if (app.covers.blocksPanelShortcuts || host.isPanelModal) return;
  app.quickLook.close();
  app.palette.open();
}

/** Runs a command picked in the palette, if it is still available. The list on screen may be outdated. */
export function runPalettePick(app: AppModel, id: string, host: PaletteHost): void {
  const { palette } = app;
  // A second pick that arrives after the first has closed the palette ends here, so a double press
  // runs one command.
  if (!palette.isOpen) return;
  const command = paletteCommand(id, paletteContext(app, host.isDark));
  // A command with `opens` leaves the palette open, and is neither recorded nor run here.
  if (command?.opens) return;
  // Closes before the command runs, so that a sheet it opens doesn't meet an open palette. A
  // command that has become unavailable closes the palette too, but isn't recorded.
  palette.close();
  if (!command) return;
  palette.record(id);
  // The family's function gets `command.member.id`, not the ID of the row. For a row that stands
  // for a theme, `themes.use` so receives the theme's ID.
  const run = command.memberOf && command.member ? MEMBERS[command.memberOf](command.member.id) : RUNS.get(id);
  run?.(app, host);
}
