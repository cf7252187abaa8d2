import { SearchMode } from "../panel/searchMode";
import { COMMAND_ROWS, type CommandRow, modeCommandID, PALETTE_COMMAND_IDS } from "./commandRows";
import type { PaletteContext } from "./paletteContext";
import { familyMemberID, PALETTE_FAMILIES, PALETTE_FAMILY_INFO, type PaletteFamily } from "./paletteFamilies";
import type { PaletteCommand } from "./paletteView";

const MODE_TERMS: { readonly [Mode in SearchMode]: readonly string[] } = {
  items: ["catalog", "sku"],
  customers: ["client"],
  quotes: ["estimate"],
  retainerInvoices: ["deposit"],
  salesOrders: ["order"],
  invoices: ["bill"],
  packages: ["shipment", "tracking"],
  creditNotes: ["refund"],
  paymentsReceived: ["paid"],
  salesReturns: ["rma"],
};

const ROWS = new Map<string, CommandRow>([
  ...SearchMode.allCases.map(mode => [modeCommandID(mode), modeRow(mode)] as const),
  ...Object.entries(COMMAND_ROWS),
]);

const PLAIN = { shortcut: null, opens: null, memberOf: null, member: null, inUse: false };

/** All commands available now, followed by groups such as "Theme…", and then the members of each group. */
export function paletteCommands(context: PaletteContext): readonly PaletteCommand[] {
  // Switching to another theme would discard unsaved changes.
  const families = PALETTE_FAMILIES.filter(family => !(family === "theme" && context.themeDraftUnsaved));
  return [
    ...PALETTE_COMMAND_IDS.flatMap(id => offeredCommand(id, context) ?? []),
    ...families.map(familyCommand),
    ...families.flatMap(family => memberCommands(family, context)),
  ];
}

export function paletteCommand(id: string, context: PaletteContext): PaletteCommand | null {
  return paletteCommands(context).find(command => command.id === id) ?? null;
}

function modeRow(mode: SearchMode): CommandRow {
  return {
    title: SearchMode.title(mode),
    group: "Go to",
    symbol: SearchMode.symbol(mode),
    shortcut: SearchMode.shortcut(mode).replace("Ctrl+", "Mod+"),
    terms: MODE_TERMS[mode],
    when: context => context.canSearch && context.mode !== mode,
  };
}

function offeredCommand(id: string, context: PaletteContext): PaletteCommand | null {
  const row = ROWS.get(id);
  if (!row) return null;
  const { title, when = () => true, ...rest } = row;
  return when(context) ? { ...PLAIN, ...rest, id, title: typeof title === "string" ? title : title(context) } : null;
}

function familyCommand(family: PaletteFamily): PaletteCommand {
  const { title, group, terms, symbol } = PALETTE_FAMILY_INFO[family];
  return { ...PLAIN, id: family, title: `${title}…`, group, terms, symbol, opens: family };
}

function memberCommands(family: PaletteFamily, context: PaletteContext): readonly PaletteCommand[] {
  const { noun, group, terms, symbol } = PALETTE_FAMILY_INFO[family];
  return (family === "theme" ? context.themes : context.helpTopics).map(member => ({
    ...PLAIN,
    id: familyMemberID(family, member.id),
    title: `${noun}: ${member.title}`,
    group,
    terms: [...member.terms, ...terms, noun],
    symbol,
    memberOf: family,
    member,
    inUse: family === "theme" && member.id === context.themeInUse,
  }));
}
