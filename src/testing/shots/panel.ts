import { panelState } from "../../app/panel/panelState";
import { sleep } from "../../core/http/http";
import { SIGNED_OUT } from "../../core/plandrel/sentences";
import { officeModelAt } from "../people/office";
import { Quoting } from "../people/quoting";
import { MemoryService } from "../service/memoryService";
import { ZohoRecords } from "../service/zoho/zoho";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import {
  BUILD,
  composing,
  crowdedPanel,
  itemsShowing,
  longToast,
  panelShowing,
  undoOffered,
} from "../states/panelStates";

const REFUSED = [
  ...[
    "Refund of INV-501: The card expired.",
    "Pickup of SO-501: This pickup changed since you opened it. Look at it again.",
  ],
  "Your changes were still being saved. Check in Zoho whether they are there.",
].map((text, place) => ({ key: text, text, canOpen: place < 2 }));
const TOAST = { ...panelShowing().footer, toast: "SKU copied" };
const PINNED = { panelPinned: true, footer: { ...TOAST, toast: "Pinned: the panel stays up when you click away" } };

export const SHOTS: readonly Shot[] = [
  { name: "panel", state: panelShowing(), viewport: NORMAL },
  { name: "panel-small", state: panelShowing(), viewport: SMALLEST },
  { name: "panel-large-text", state: { ...panelShowing(), ...LARGE_TEXT }, viewport: NORMAL },
  { name: "panel-large-text-small", state: { ...panelShowing(), ...LARGE_TEXT }, viewport: SMALLEST },
  { name: "panel-no-organization-small", state: withoutOrganization, viewport: SMALLEST },
  { name: "panel-signed-out-small", state: cutOff, viewport: SMALLEST },
  {
    name: "panel-signed-out-large-text-small",
    state: async () => ({ ...(await cutOff()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  },
  {
    name: "panel-no-organization-large-text",
    state: async () => ({ ...(await withoutOrganization()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  },
  { name: "panel-toast", state: panelShowing({ query: "b30", footer: TOAST }), viewport: NORMAL },
  { name: "panel-refused", state: panelShowing({ leftWork: REFUSED }), viewport: NORMAL },
  { name: "panel-refused-alone-small", state: panelShowing({ leftWork: REFUSED.slice(2) }), viewport: SMALLEST },
  { name: "panel-crowded", state: crowdedPanel, viewport: NORMAL },
  { name: "panel-crowded-small", state: crowdedPanel, viewport: SMALLEST },
  { name: "panel-composing", state: composing(), viewport: NORMAL },
  { name: "panel-composing-large-text", state: { ...composing(), ...LARGE_TEXT }, viewport: SMALLEST },
  { name: "panel-undo-small", state: undoOffered, viewport: SMALLEST },
  { name: "panel-long-toast-small", state: longToast, viewport: SMALLEST },
  { name: "items-pinned", state: itemsShowing("B30_WSx", { panel: PINNED }), viewport: SMALLEST },
];

async function withoutOrganization() {
  const service = new MemoryService(new ZohoRecords());
  service.person = { email: "sam@quorvel.example" };
  const app = officeModelAt(service);
  while (!app.payments.account.isCurrent) await sleep(1);
  return panelState(app, ...BUILD);
}

async function cutOff() {
  const at = await Quoting.with("B30_WS");
  await at.choose("Ann");
  at.app.payments.client?.session.end(SIGNED_OUT);
  while (at.app.payments.isConnected) await sleep(1);
  return panelState(at.app, ...BUILD);
}
